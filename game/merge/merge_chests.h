// Chests for the merge board, of four kinds: everyday, large, larger, and the one with generators.
#pragma once

class ItemBlueIntegrity {
public:
    static int count(int kind);
    static void changeModeling(int n, int kind);  // more of them, or fewer
};
