// A text with links that can be clicked:
//
//   TovikLinkText text="我已阅读并同意<a i=usage>《用户协议》</a>"
//
// By default, the links "usage", "privacy" and "child" open the SDK's agreements in the browser.
// Taps on the rest of the text reach the nodes behind it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/pointer_event.h"
#include "engine/ui/text.h"

class TovikLinkText : public engine::Text,
                      public engine::HitFilter,
                      public engine::PointerClickHandler {
  public:
    engine::Color linkColor{0, 0, 1};

    // Sets the function to call when a link is clicked. It receives the link's name.
    void Set_TextLinkFuncCB(std::function<void(const std::string& link)> handler) {
        linkFunc_Cb_ = std::move(handler);
    }
    static void OpenAgreement(const std::string& link);

    void OnCreated() override;
    bool TakesHit(engine::Vector2 screen) override { return LinkAt(screen) != nullptr; }
    void OnPointerClick(const engine::PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(TovikLinkText, (engine::Text), (linkColor), (), ())

  private:
    struct HrefInfo {
        int first, last;  // the link consists of the characters [first, last)
        std::string name;
    };
    const HrefInfo* LinkAt(engine::Vector2 screen);

    std::vector<HrefInfo> m_HrefInfos_;
    std::function<void(const std::string& link)> linkFunc_Cb_ = OpenAgreement;
};
