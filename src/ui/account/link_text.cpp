/*
 * Turns link tags in the text into coloured text and matches taps to the links. OnCreated()
 * rewrites the text and fills m_HrefInfos_ with the range of characters of each link. LinkAt()
 * compares a screen position with the boxes of those ranges; hit tests and clicks both use it. A
 * click hands the link's name to linkFunc_Cb_.
 */
#include "ui/account/link_text.h"

#include "engine/device/application.h"
#include "engine/scene/component_type.h"
#include "engine/text/utf8.h"
#include "sdk/core/agreement.h"
#include "ui/account/messages.h"

COMPONENT(TovikLinkText);

namespace {

// Returns the number of visible characters: those outside of tags such as <b>.
int CountCharacters(std::string_view text) {
    // A '<' without a later '>' is not a tag and counts as a character. "a<b>bc" gives 3.
    int count = 0;
    while (!text.empty()) {
        const std::size_t end = text.front() == '<' ? text.find('>') : text.npos;
        if (end != text.npos) {
            text.remove_prefix(end + 1);
            continue;
        }
        engine::TakeCharacter(text);
        ++count;
    }
    return count;
}

std::string Hex(const engine::Color& color) {
    // Maps 0..1 to 0..255 with rounding, so 0.5 becomes 128, written as 80. Alpha is dropped.
    const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    return fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

}  // namespace

void TovikLinkText::OnCreated() {
    Text::OnCreated();
    constexpr std::string_view Begin = "<a i=", End = "</a>";
    std::string markup;
    std::string_view rest = text;
    for (;;) {
        const std::size_t begin = rest.find(Begin), name = begin + Begin.size();
        // A failed search passes npos on to the next one, so the single check of `end` covers all
        // three. A link that is not closed ends the loop, and its source stays in the text as it
        // is.
        const std::size_t linkText = begin == rest.npos ? begin : rest.find('>', name);
        const std::size_t end = linkText == rest.npos ? linkText : rest.find(End, linkText);
        if (end == rest.npos) break;
        markup += rest.substr(0, begin);
        // Counts in the new markup, whose colour tags add nothing, so the positions are those of
        // visible characters. "同意<a i=usage>《协议》</a>" gives the range [2, 6) and the name "usage".
        const int first = CountCharacters(markup);
        markup += fmt::format("<color={}>{}</color>", Hex(linkColor),
                              rest.substr(linkText + 1, end - linkText - 1));
        m_HrefInfos_.push_back(
            {first, CountCharacters(markup), std::string(rest.substr(name, linkText - name))});
        rest.remove_prefix(end + End.size());
    }
    markup += rest;
    text = markup;
}

const TovikLinkText::HrefInfo* TovikLinkText::LinkAt(engine::Vector2 screen) {
    const engine::Vector2 localPosition = Rectangle().ScreenToLocal(screen);
    for (const HrefInfo& link : m_HrefInfos_)
        for (const engine::Rect& box : RectsOf(link.first, link.last))
            if (box.Contains(localPosition)) return &link;
    return nullptr;
}

void TovikLinkText::OnPointerClick(const engine::PointerEvent& event) {
    if (const HrefInfo* link = LinkAt(event.position)) linkFunc_Cb_(std::string(link->name));
}

void TovikLinkText::OpenAgreement(const std::string& link) {
    const sdk::AgreementService& agreement = sdk::AgreementService::Service();
    // A name other than "usage" and "privacy" opens the child agreement.
    const std::string url = link == "usage"     ? agreement.GetTermsOfUseURL()
                            : link == "privacy" ? agreement.GetPrivacyProtocolURL()
                                                : agreement.GetChildProtocolURL();
    if (!engine::Application::OpenUrl(url)) ToastUI().ShowFail("打不开网页，请检查浏览器");
}
