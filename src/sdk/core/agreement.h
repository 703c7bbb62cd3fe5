// Remembers whether the player has accepted the user agreement, and which version. The game asks
// before it starts the SDK; nothing is sent before the player agrees:
//
//   TovikPrivacy::Initialize({"1001", "official"});
//   AgreementService& agreement = TovikPrivacy::Agreement();
//   agreement.SetVersion(3);  // the version that this build contains
//   if (!agreement.IsAgreementAccepted()) agreement.OpenUI([] { ... });
//
// If the server announces a newer version, the player is asked again at the next start.
#pragma once

#include <functional>
#include <memory>

#include "engine/net/http.h"
#include "sdk/core/services.h"

namespace sdk {

struct PrivacyInit {
    std::string AppId;
    std::string Channel = "";
};

// Shows the agreement to the player. The client provides an implementation through UseUI().
class IAgreementUI {
  public:
    virtual ~IAgreementUI() = default;
    virtual void Open(std::function<void()> onAgree, std::function<void()> onDisagree) = 0;
    virtual void Close() = 0;
};

class AgreementService : public IRegisterAgreementService {
  public:
    static AgreementService& Service();

    void Initialize(const PrivacyInit& init);
    bool IsInitialized() const { return storage_ != nullptr; }

    void UseUI(std::unique_ptr<IAgreementUI> ui) { ui_ = std::move(ui); }
    // Calls `onAnswered` when the player has accepted or declined.
    void OpenUI(std::function<void()> onAnswered = nullptr);

    void SetVersion(int version);
    bool IsAgreementAccepted() const { return isAgreementAccepted_; }
    void SetAgreementAccepted(bool accepted) { isAgreementAccepted_ = accepted; }
    // Returns whether the server has a newer agreement than the one that the player accepted.
    bool IsUpdate() const { return isUpdate_; }
    void ResetAgreement();

    // Set the URLs of the documents that belong to this build. URLs from the server are used
    // instead, unless this build contains a newer version of the agreement.
    void SetTermsOfUseURL(const std::string& url);
    void SetPrivacyProtocolURL(const std::string& url);
    void SetChildProtocolURL(const std::string& url);
    std::string GetTermsOfUseURL() const override;
    std::string GetPrivacyProtocolURL() const override;
    std::string GetChildProtocolURL() const override;

  private:
    struct AgreementUrl {
        const char* key;
        std::string builtIn;
    };

    int LocalVersion() const;
    int RemoteVersion() const;
    int EffectiveVersion() const;
    std::string ChooseUrl(const AgreementUrl& agreementUrl, const char* warning) const;
    void CheckUpdate();
    void TryUpdate();
    void OnResponse(const engine::HttpResponse& response);
    void OnAgree();
    void OnDisagree();

    PrivacyInit init_;
    std::unique_ptr<TypedStorage> storage_;
    std::unique_ptr<IAgreementUI> ui_;
    std::function<void()> onAnswered_;
    bool isAgreementAccepted_ = false;
    bool isUpdate_ = false;
    int tempVersion_ = 0;
    AgreementUrl termsOfUse_{"toviksdk.agreement.u.url", ""};
    AgreementUrl privacyProtocol_{"toviksdk.agreement.p.url", ""};
    AgreementUrl childProtocol_{"toviksdk.agreement.child.url", ""};
};

struct TovikPrivacy {
    static constexpr const char* Version = "2.6.0";

    static void Initialize(const PrivacyInit& model);
    // Throws if called before Initialize().
    static AgreementService& Agreement();
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
