// The characters that artists check: all opponents and all outfits.
#pragma once

#include <functional>
#include <vector>

class BoneCtrl;

namespace dev {

struct Person {
    int sex;                               // 0: female, 1: male
    std::function<void(BoneCtrl&)> dress;  // adds the body, the clothes and a racket to a skeleton
};

// Returns a character in the default clothes.
Person DefaultPerson(int sex);
// Returns one opponent for each avatar, followed by outfits that together show each piece of
// clothing at least once.
std::vector<Person> AllPeople();

}  // namespace dev
