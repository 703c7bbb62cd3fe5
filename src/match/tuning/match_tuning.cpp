#include "match/tuning/match_tuning.h"

#include "core/utils/json_helper.h"
#include "engine/files/files.h"

namespace {

template <class Record>
std::string Read(std::string_view path, std::string_view text, Record& record) {
    auto result = JsonHelper::FromJson<Record>(text, path);
    if (result) record = std::move(*result);
    return std::move(result.error);
}

template <auto member>
std::string Into(MatchTuning& tuning, std::string_view path, std::string_view text) {
    if constexpr (requires { tuning.*member; })
        return Read(path, text, tuning.*member);
    else
        return Read(path, text, tuning.baseConfig.*member);
}

template <ShotType type>
std::string IntoShot(MatchTuning& tuning, std::string_view path, std::string_view text) {
    return Read(path, text, tuning.baseConfig.shotType2HitConfig[type]);
}

std::string IntoNames(MatchTuning& tuning, std::string_view path, std::string_view text) {
    AnimationConfig names;
    std::string error = Read(path, text, names);
    if (error.empty()) tuning.animationNameConfig = RVAnimationConfig(std::move(names));
    return error;
}

std::string IntoSpeedTables(MatchTuning& tuning, std::string_view path, std::string_view content) {
    const std::string error =
        tuning.baseConfig.heightSpeedTableManager.LoadBinary(std::as_bytes(std::span(content)));
    return error.empty() ? error : fmt::format("{}: {}", path, error);
}

using Base = BadmintonBaseConfig;

#define FOLDER "AssetRaw/Config/ingameConfs/"
constexpr MatchTuning::Document AllDocuments[] = {
    {FOLDER "match/CourtDataConfig.json", Into<&Base::courtData>},
    {FOLDER "match/actorPositionInCourtData.json", Into<&Base::actorPosInCourt>},
    {FOLDER "match/battleSettingData.json", Into<&Base::battleSettingData>},
    {FOLDER "actor/actorAttrAboutConfig.json", Into<&Base::actorAttrAboutConfig>},
    {FOLDER "actor/aiHitConfig.json", Into<&Base::aiHitConfig>},
    {FOLDER "actor/actorBaseConfig.json", Into<&Base::actorBaseConfig>},
    {FOLDER "hit/hitBaseParamConfig.json", Into<&Base::hitBaseParamConfig>},
    {FOLDER "hit/hitAreaParam.json", Into<&Base::hitAreaParamConfig>},
    {FOLDER "hit/shotTypeConfig/serveHitConfig.json", IntoShot<ShotType::Serve>},
    {FOLDER "hit/shotTypeConfig/dropFarHitConfig.json", IntoShot<ShotType::Drop_Far>},
    {FOLDER "hit/shotTypeConfig/dropNearHitConfig.json", IntoShot<ShotType::Drop_Near>},
    {FOLDER "hit/shotTypeConfig/smashHitConfig.json", IntoShot<ShotType::Stand_Smash>},
    {FOLDER "hit/shotTypeConfig/smashMissHitConfig.json", IntoShot<ShotType::Bad>},
    {FOLDER "hit/shotTypeConfig/flySmashHitConfig.json", IntoShot<ShotType::Fly_Smash>},
    {MatchTuning::SpeedTables, IntoSpeedTables},
    {FOLDER "animationName/RVAnimationConfig.json", IntoNames},
    {FOLDER "view/swipConfig.json", Into<&MatchTuning::swipConfig>},
    {FOLDER "camera/virtualCameraConfig.json", Into<&MatchTuning::virtualCameraConfig>},
    {FOLDER "camera/subVirtualCameraConfig.json", Into<&MatchTuning::subVirtualCameraConfig>},
};

}  // namespace

std::span<const MatchTuning::Document> MatchTuning::Documents() {
    return AllDocuments;
}

std::vector<std::string> MatchTuning::Load(const std::filesystem::path& folder) {
    std::vector<std::string> errors;
    for (const Document& document : Documents()) {
        const auto content = engine::ReadFile(folder / document.path);
        std::string error =
            content ? document.Read(*this, *content)
                    : fmt::format("{}: the file does not exist or cannot be read", document.path);
        if (!error.empty()) errors.push_back(std::move(error));
    }
    return errors.empty() ? Check() : errors;
}
