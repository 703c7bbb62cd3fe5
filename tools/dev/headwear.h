// Checks the order in which the pieces of a head are drawn.
#pragma once

class BoneCtrl;

namespace dev {

// Checks that hair and hats, if they are domes, are not covered by what is behind them, such as the
// hair below a hat. Tries all directions. If there is a fault, prints how to draw the character and
// returns false. number: the character's number on the image that ./dev figures draws
bool CheckHeadwear(int number, const BoneCtrl& character);

}  // namespace dev
