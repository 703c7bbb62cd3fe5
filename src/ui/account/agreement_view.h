// The page on which the player accepts the user agreement. If the player declines, a second view
// asks once more.
#pragma once

#include "sdk/core/agreement.h"
#include "ui/account/sdk_view.h"

class SDKUIAgreementMainlandView;

class AgreementUI : public sdk::IAgreementUI {
  public:
    void Open(std::function<void()> onAgree, std::function<void()> onDisagree) override;
    void Close() override { view_.Close(); }

  private:
    SdkView<SDKUIAgreementMainlandView> view_{"TSDKPrivacy/Mainland_AgreementView",
                                              "TovikAgreementView"};
};
