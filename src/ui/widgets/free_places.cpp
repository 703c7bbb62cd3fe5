/*
 * Makes one place for each item, or none once all are owned.
 */
#include "ui/widgets/free_places.h"

#include "engine/scene/component_type.h"

COMPONENT(FreePlace);
COMPONENT(FreePlaces);

void FreePlaces::Show(int owned, int all, const std::string& howToGet) {
    const std::size_t count = owned < all ? static_cast<std::size_t>(all) : 0;
    places_.Show(place->Object(), Object(), count, [&](FreePlace& shown, int i) {
        // Places count from 0, so with 3 owned, place 3 is the first free one.
        const std::string text = i == owned ? howToGet : "";
        shown.howToGet->text = text;
        shown.sign->SetActive(text.empty());
    });
}
