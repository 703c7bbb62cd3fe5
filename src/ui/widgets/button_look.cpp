/*
 * Builds the names of colours from a look and a part, and paints the button's image, its texts and
 * an optional sign with them.
 */
#include "ui/widgets/button_look.h"

#include "engine/scene/template_words.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

void SetButtonLook(engine::Button& button, std::string_view look) {
    const auto color = [look](std::string_view part) {
        // The look "gain" needs gain, gainLow, gainLip and gainText; value() relies on each being
        // listed.
        return engine::FindColorWord(fmt::format("{}{}", look, part)).value();
    };
    if (auto* const face = button.Object().Get<engine::Image>()) {
        face->color = color("");
        face->lowerColor = color("Low");
        face->lip = color("Lip");
    }
    for (engine::Text* words : button.Object().GetAllInChildren<engine::Text>(true))
        words->color = color("Text");
    if (const engine::SceneObject* const sign = button.Object().Find("sign"))
        sign->Get<engine::Image>()->color = color("Text");
}
