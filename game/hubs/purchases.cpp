// In which order purchases are paid: one product of a group a call, or one of each.
#include "game/economy/packs.h"

// Sorts products into groups, each with its rule for one call. If 1 and 3 are both waiting,
// OneACall lets one of them through; if 20 and 21 are, OneOfEach lets both. No product stands in
// two groups. The numbers are those of the pack table and are repeated here by hand, so a changed
// product number must be changed in both. Order is chosen freely: 17 to 13 runs downwards.
static const PackGroup kGroups[] = {
    {{1, 2, 3, 4, 5, 6}, PackGroup::OneACall},
    {{7, 8, 9, 10, 11}, PackGroup::OneACall},
    {{26, 27, 28}, PackGroup::OneACall},
    {{23, 24, 25}, PackGroup::OneACall},
    {{29, 87, 88}, PackGroup::OneACall},
    {{19}, PackGroup::OneOfEach},
    {{18}, PackGroup::OneOfEach},
    {{17, 16, 15, 14, 13}, PackGroup::OneOfEach},
    {{12}, PackGroup::OneOfEach},
    {{32, 33}, PackGroup::OneOfEach},
    {{31}, PackGroup::OneOfEach},
    {{30}, PackGroup::OneOfEach},
    {{20, 21, 22}, PackGroup::OneOfEach},
    {{34, 35, 36}, PackGroup::OneOfEach},
    {{40, 41, 42}, PackGroup::OneOfEach},
    {{43, 44, 45}, PackGroup::OneOfEach},
    {{46}, PackGroup::OneOfEach},
    {{47}, PackGroup::OneOfEach},
    {{48}, PackGroup::OneOfEach},
    {{60}, PackGroup::OneOfEach},
    {{61}, PackGroup::OneOfEach},
    {{66, 67, 68, 69}, PackGroup::OneOfEach},
    {{70, 71}, PackGroup::OneOfEach},
    {{72}, PackGroup::OneOfEach},
    {{73, 74, 75, 76, 77}, PackGroup::OneOfEach},
    {{82}, PackGroup::OneOfEach},
    {{83, 84}, PackGroup::OneOfEach},
    {{85, 86}, PackGroup::OneOfEach},
    {{89, 90, 91}, PackGroup::OneOfEach},
    {{95}, PackGroup::OneOfEach},
    {{97, 98, 99}, PackGroup::OneACall},
    {{50, 51, 52, 53}, PackGroup::OneOfEach},
};

std::span<const PackGroup> packGroups() { return kGroups; }
