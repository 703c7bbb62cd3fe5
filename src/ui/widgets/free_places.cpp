#include "ui/widgets/free_places.h"

#include <boost/algorithm/string/replace.hpp>

#include "engine/scene/component_type.h"

COMPONENT(FreePlace);
COMPONENT(FreePlaces);

void FreePlaces::Show(int owned, int all, const std::string& ways, int covered) {
    const std::string lines = "获取途径\n" + boost::replace_all_copy(ways, "、", "\n");
    const int next = covered == owned && owned + 1 < all ? owned + 1 : owned;
    const std::size_t count = owned < all ? static_cast<std::size_t>(all) : 0;
    places_.Show(place->Object(), Object(), count, [&](FreePlace& shown, int i) {
        shown.howToGet->text = i == next ? lines : "";
        shown.sign->SetActive(i != next);
    });
}
