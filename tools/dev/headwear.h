// Checks the order in which the pieces of a head are drawn.
#pragma once

class BoneCtrl;

namespace dev {

// Checks from all directions that no piece of a head is drawn over hair or a hat in front of it,
// for example the hair below a hat over the hat. Only hair and hats that are domes are checked.
// Prints the first fault, with the command that draws it, and returns false.
// number: the character's number on the image that ./dev figures draws
bool CheckHeadwear(int number, const BoneCtrl& character);

}  // namespace dev
