// The shot has arrived: it takes its cell, and the board answers. All that counts for one shot begins here.
#pragma once

class LayerWordShooter;
class RelaxBubbleWhen;

class ShotLanding {
public:
    explicit ShotLanding(LayerWordShooter& board) : board_(board) {}
    void begins();
    void lands(RelaxBubbleWhen& shot);

    float hitAngle = 0;  // radians: the direction in which it landed
    int removedThisTurn = 0;
    int removalWaves = 0;
    int bubblesLeftAtLanding = 0;

private:
    void resolve(RelaxBubbleWhen& shot);
    void takesCell(RelaxBubbleWhen& shot, bool rang);
    void caught();
    void special(RelaxBubbleWhen& shot);
    void missed(RelaxBubbleWhen& shot, int touched);

    LayerWordShooter& board_;
};
