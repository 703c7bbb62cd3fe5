/*
 * Stores the player's answer together with version numbers and decides from them whether the
 * agreement has to be shown again. The effective version, the higher of the stored local version
 * and the one passed to SetVersion(), is compared with the version that the server announced last.
 * Initialize() loads the state, SetVersion() can restore the acceptance for a newer build, and
 * OnAgree() or OnDisagree() records the answer. A reply of the server changes only stored values,
 * so it does not withdraw an acceptance during the running game.
 */
#include "sdk/core/agreement.h"

#include <stdexcept>

#include "engine/engine.h"
#include "engine/files/preferences.h"
#include "sdk/core/logger.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/string_utils.h"

using engine::Log;
using engine::Preferences;

namespace sdk {
namespace {

constexpr const char* AcceptedKey = "toviksdk.protocol.agreement";
constexpr const char* LocalVersionKey = "toviksdk.agreement.version.local";
constexpr const char* RemoteVersionKey = "toviksdk.agreement.version.remote";

Logger& AgreementLog() {
    return Logger::Of("[ TovikPrivacy ]");
}

// A storage that adds the app and the channel to each key, so that each of them has its own values.
class InnerDataStorage : public TypedStorage {
  public:
    // For the channel "official" and the app "1001" the suffix is "_official_1001". Changing this
    // format would make the answers and versions that are already stored impossible to find.
    explicit InnerDataStorage(const PrivacyInit& init)
        : suffix_("_" + init.Channel + "_" + init.AppId) {}

    bool HasKey(const std::string& key) const override { return Preferences::Has(key + suffix_); }
    void DeleteKey(const std::string& key) override { Preferences::Delete(key + suffix_); }

  protected:
    void SetText(const std::string& key, const std::string& json) override {
        Preferences::SetText(key + suffix_, json);
        Preferences::Save();
    }
    std::string GetText(const std::string& key) const override {
        return Preferences::GetText(key + suffix_);
    }

  private:
    std::string suffix_;
};

struct AgreementReply {
    std::optional<int> version;
    std::string used_url;
    std::string secret_url;
    std::string child_url;
};
BOOST_DESCRIBE_STRUCT(AgreementReply, (), (version, used_url, secret_url, child_url))

}  // namespace

AgreementService& AgreementService::Service() {
    return engine::Engine::Part<AgreementService>();
}

int AgreementService::LocalVersion() const {
    return storage_ ? storage_->Get<int>(LocalVersionKey) : 0;
}
int AgreementService::RemoteVersion() const {
    return storage_ ? storage_->Get<int>(RemoteVersionKey) : 0;
}
// tempVersion_ is not stored, so SetVersion() has to supply it again after each start. With a
// stored version of 2 and a build that contains 3, the result is 2 before that call and 3 after
// it.
int AgreementService::EffectiveVersion() const {
    return std::max(tempVersion_, LocalVersion());
}

void AgreementService::Initialize(const PrivacyInit& init) {
    // The first call wins: a later one is ignored, even with another app or channel.
    if (storage_) return;
    init_ = init;
    storage_ = std::make_unique<InnerDataStorage>(init);
    // The stored answer is read only here. This is why a value that OnResponse() stores later has
    // no effect until the next start.
    isAgreementAccepted_ = storage_->Get(AcceptedKey, false);
    // A missing key means that there is no answer on record, neither a first one nor one left
    // after declining, so there is nothing that an update could replace.
    if (storage_->HasKey(AcceptedKey)) CheckUpdate();
    AgreementLog().Info("初始化成功");
    TryUpdate();
}

void AgreementService::CheckUpdate() {
    isUpdate_ = EffectiveVersion() < RemoteVersion();
    AgreementLog().Info("协议条款: 本地版本 - {}, 服务器版本 - {}, 有更新 - {}", EffectiveVersion(),
                        RemoteVersion(), isUpdate_);
}

// Asks the server for the newest version of the agreement. Does nothing if the player still has to
// accept the version that the server announced last.
void AgreementService::TryUpdate() {
    if (EffectiveVersion() < RemoteVersion()) return;
    if (!isAgreementAccepted_)
        return AgreementLog().Info("当前用户未同意协议，跳过本次更新协议条款");
    AgreementLog().Info("尝试更新协议条款版本中...");
    // Both values are escaped, because a character such as "&" in the channel would otherwise
    // begin a new parameter.
    engine::HttpRequest request{.url = fmt::format("{}/v1/app/new_agreement?app_id={}&channel={}",
                                                   ServiceHosts::Current().mainland,
                                                   TovikStringUtils::EscapeUri(init_.AppId),
                                                   TovikStringUtils::EscapeUri(init_.Channel)),
                                .headers = {{"Content-Type", "application/json"},
                                            {"app_id", init_.AppId},
                                            {"device_category", "android"}}};
    // The callback uses `this`, so the request is given the life of this service.
    engine::SendHttp(std::move(request), GetLife(),
                     [this](const engine::HttpResponse& response) { OnResponse(response); });
}

void AgreementService::OnResponse(const engine::HttpResponse& response) {
    if (!response)
        return Log::Warning("TovikPrivacy",
                            "更新隐私协议失败 - code: {}, httpCode: {}, message: {}",
                            static_cast<int>(response.outcome), response.status, response.error);
    const engine::Result<AgreementReply> reply =
        engine::ReadRecord<AgreementReply>(response.body, "new_agreement");
    if (!reply)
        return Log::Warning("TovikPrivacy",
                            "更新隐私协议失败 - code: -1, httpCode: -1, message: {}", reply.error);
    // The version is optional so that a reply without one can be told from version 0. Such a reply
    // stores nothing, not even its URLs.
    if (!reply->version)
        return Log::Warning("TovikPrivacy", "获取协议条款版本失败 - 服务器返回数据格式错误");
    // Stored before the versions are compared, so the URLs can change while the version stays the
    // same. An empty URL keeps the one that was stored earlier.
    for (const auto& [agreementUrl, url] : {std::pair(&termsOfUse_, &reply->used_url),
                                            std::pair(&privacyProtocol_, &reply->secret_url),
                                            std::pair(&childProtocol_, &reply->child_url)})
        if (!url->empty()) storage_->Set(agreementUrl->key, *url);
    const int old = RemoteVersion();
    const int version = *reply->version;
    if (old == version) return AgreementLog().Info("当前服务端协议条款版本与本地版本一致");
    storage_->Set(RemoteVersionKey, version);
    AgreementLog().Info("已更新服务端协议条款版本 - {} -> {}", old, version);
    // With an effective version of 3 and a reply of 4, the remote version becomes 4 and the stored
    // answer false, while isAgreementAccepted_ stays true. If the effective version is already 4,
    // the stored answer is left alone.
    if (EffectiveVersion() >= version) return;
    // The stored value takes effect at the next start, so the player can go on playing until then.
    storage_->Set(AcceptedKey, false);
    AgreementLog().Info(
        "服务条款已更新，已将本地 AgreementAccepted 设置为 false ，下次启动将会变更");
}

void AgreementService::SetVersion(int version) {
    if (version < 0) return;
    tempVersion_ = version;
    AgreementLog().Info("设置当前协议条款临时版本 - {} -> {}", version, isAgreementAccepted_);
    // Before Initialize() only the number is kept. CheckUpdate() takes it into account later, but
    // the steps below are not made up for, so call this after Initialize().
    if (!storage_) return;
    // Neither case may reach the steps below: without a stored answer the player has to be asked
    // first, and an acceptance that is still valid needs no restoring.
    if (!storage_->HasKey(AcceptedKey) || isAgreementAccepted_) {
        CheckUpdate();
        return TryUpdate();
    }
    // The player has accepted an earlier version, but the server has announced a newer one. If this
    // build already contains the announced version, it counts as accepted.
    if (version > LocalVersion()) storage_->Set(LocalVersionKey, version);
    // If the server announced 4, a build with 4 goes on and counts as accepted. A build with 3
    // stops here, and the player has to be asked through OpenUI().
    if (version < RemoteVersion()) return;
    isAgreementAccepted_ = true;
    storage_->Set(AcceptedKey, true);
    AgreementLog().Info("<非首次>临时版本大等于远程版本将 IsAgreementAccepted 设置为 true");
}

void AgreementService::OpenUI(std::function<void()> onAnswered) {
    if (!ui_) {
        Log::Error("TovikPrivacy", "Cannot show the agreement: call UseUI() first");
        if (onAnswered) onAnswered();  // otherwise, the caller would wait forever
        return;
    }
    onAnswered_ = std::move(onAnswered);
    // The callbacks belong to the UI and may be called late, so they check that the service still
    // exists.
    const engine::Ref self(this);
    ui_->Open(
        [self] {
            if (self) self->OnAgree();
        },
        [self] {
            if (self) self->OnDisagree();
        });
}

void AgreementService::OnAgree() {
    isAgreementAccepted_ = true;
    ui_->Close();
    storage_->Set(AcceptedKey, true);
    AgreementLog().Info("用户已同意协议条款");
    // Must come before TryUpdate(), which gives up while the effective version is below the remote
    // one. With 3 and 4, the local version becomes 4; if the build already contains 4, nothing is
    // written.
    if (EffectiveVersion() < RemoteVersion()) storage_->Set(LocalVersionKey, RemoteVersion());
    TryUpdate();
    // onAnswered_ is emptied before the call, so the callback runs once and may itself call
    // OpenUI() with a new one.
    if (const auto onAnswered = std::exchange(onAnswered_, nullptr)) onAnswered();
}

void AgreementService::OnDisagree() {
    isAgreementAccepted_ = false;
    ui_->Close();
    // Deleted instead of set to false, because SetVersion() takes a stored false for an earlier
    // acceptance that a newer build can restore. Without the key, the player has to be asked
    // again.
    storage_->DeleteKey(AcceptedKey);
    AgreementLog().Info("用户未同意协议条款");
    if (const auto onAnswered = std::exchange(onAnswered_, nullptr)) onAnswered();
}

// Needs Initialize() first, because it uses the storage. The stored URLs and tempVersion_ are
// kept.
void AgreementService::ResetAgreement() {
    isAgreementAccepted_ = false;
    for (const char* key : {AcceptedKey, LocalVersionKey, RemoteVersionKey})
        storage_->DeleteKey(key);
}

void AgreementService::SetTermsOfUseURL(const std::string& url) {
    if (!url.empty()) termsOfUse_.builtIn = url;
}
void AgreementService::SetPrivacyProtocolURL(const std::string& url) {
    if (!url.empty()) privacyProtocol_.builtIn = url;
}
void AgreementService::SetChildProtocolURL(const std::string& url) {
    if (!url.empty()) childProtocol_.builtIn = url;
}

std::string AgreementService::ChooseUrl(const AgreementUrl& agreementUrl,
                                        const char* warning) const {
    std::string url = agreementUrl.builtIn;
    // A build with version 4 keeps its own URL while the server is at 3. Once the server reaches
    // 4, the stored URL is used, and the built-in one serves as the default if none is stored.
    if (storage_ && RemoteVersion() >= tempVersion_) url = storage_->Get(agreementUrl.key, url);
    if (url.empty()) Log::Warning("TovikPrivacy", "{}", warning);
    return url;
}
std::string AgreementService::GetTermsOfUseURL() const {
    return ChooseUrl(termsOfUse_, "请先设置用户协议 URL");
}
std::string AgreementService::GetPrivacyProtocolURL() const {
    return ChooseUrl(privacyProtocol_, "请先设置隐私协议 URL");
}
std::string AgreementService::GetChildProtocolURL() const {
    return ChooseUrl(childProtocol_, "请先设置儿童保护协议 URL");
}

void TovikPrivacy::Initialize(const PrivacyInit& model) {
    AgreementService::Service().Initialize(model);
}

AgreementService& TovikPrivacy::Agreement() {
    // Service() returns the object without this check, but methods such as OnAgree() and
    // ResetAgreement() rely on the storage that Initialize() creates.
    if (!AgreementService::Service().IsInitialized())
        throw std::logic_error("[TovikPrivacy] 请先调用 TovikPrivacy.Initialize 方法初始化 SDK。");
    return AgreementService::Service();
}

bool TovikPrivacy::DebugLog() {
    return AgreementLog().Enable();
}
void TovikPrivacy::SetDebugLog(bool enable) {
    AgreementLog().SetEnable(enable);
}

}  // namespace sdk
