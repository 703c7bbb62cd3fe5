/*
 * Connects each settings document with the function that reads it into its place in a MatchTuning.
 * The templates produce readers with one common signature, and AllDocuments pairs them with their
 * paths. Load() walks through this list, hands each file's content to its reader and collects the
 * errors. An empty string means success throughout, and Check() runs only after all documents were
 * read.
 */
#include "match/tuning/match_tuning.h"

#include "core/utils/json_helper.h"
#include "engine/files/files.h"

namespace {

// Parses into a separate result and assigns it only on success, so an invalid document leaves the
// earlier record in place.
template <class Record>
std::string Read(std::string_view path, std::string_view text, Record& record) {
    auto result = JsonHelper::FromJson<Record>(text, path);
    if (result) record = std::move(*result);
    return std::move(result.error);
}

// The type of the member pointer decides at compile time where the record lives. If it can be
// applied to MatchTuning itself, as with swipConfig, it is; otherwise, as with courtData, it is
// applied to baseConfig.
template <auto member>
std::string ReadMember(MatchTuning& tuning, std::string_view path, std::string_view text) {
    if constexpr (requires { tuning.*member; })
        return Read(path, text, tuning.*member);
    else
        return Read(path, text, tuning.baseConfig.*member);
}

// The shot type is a template argument so that each instance is a plain function that fits the
// pointer Document::read, which has no room for extra data.
template <ShotType type>
std::string ReadShot(MatchTuning& tuning, std::string_view path, std::string_view text) {
    return Read(path, text, tuning.baseConfig.shotType2HitConfig[type]);
}

std::string ReadAnimationNames(MatchTuning& tuning, std::string_view path, std::string_view text) {
    AnimationConfig names;
    std::string error = Read(path, text, names);
    // The names are parsed into a plain AnimationConfig first, and the RVAnimationConfig is built
    // from it only if that succeeded.
    if (error.empty()) tuning.animationNameConfig = RVAnimationConfig(std::move(names));
    return error;
}

std::string ReadSpeedTables(MatchTuning& tuning, std::string_view path, std::string_view content) {
    // The content is viewed as bytes without a copy. LoadBinary() does not know the path, so it is
    // put in front of the error here, while the JSON readers pass it to the parser.
    const std::string error =
        tuning.baseConfig.heightSpeedTableManager.LoadBinary(std::as_bytes(std::span(content)));
    return error.empty() ? error : fmt::format("{}: {}", path, error);
}

using Base = BadmintonBaseConfig;

// A macro, because only literals can be joined with the file names by writing them side by side.
#define FOLDER "AssetRaw/Config/ingameConfs/"
constexpr MatchTuning::Document AllDocuments[] = {
    {FOLDER "match/CourtDataConfig.json", ReadMember<&Base::courtData>},
    {FOLDER "match/actorPositionInCourtData.json", ReadMember<&Base::actorPosInCourt>},
    {FOLDER "match/battleSettingData.json", ReadMember<&Base::battleSettingData>},
    {FOLDER "actor/actorAttrAboutConfig.json", ReadMember<&Base::actorAttrAboutConfig>},
    {FOLDER "actor/aiHitConfig.json", ReadMember<&Base::aiHitConfig>},
    {FOLDER "actor/actorBaseConfig.json", ReadMember<&Base::actorBaseConfig>},
    {FOLDER "hit/hitBaseParamConfig.json", ReadMember<&Base::hitBaseParamConfig>},
    {FOLDER "hit/hitAreaParam.json", ReadMember<&Base::hitAreaParamConfig>},
    {FOLDER "hit/shotTypeConfig/serveHitConfig.json", ReadShot<ShotType::Serve>},
    {FOLDER "hit/shotTypeConfig/dropFarHitConfig.json", ReadShot<ShotType::Drop_Far>},
    {FOLDER "hit/shotTypeConfig/dropNearHitConfig.json", ReadShot<ShotType::Drop_Near>},
    {FOLDER "hit/shotTypeConfig/smashHitConfig.json", ReadShot<ShotType::Stand_Smash>},
    {FOLDER "hit/shotTypeConfig/smashMissHitConfig.json", ReadShot<ShotType::Bad>},
    {FOLDER "hit/shotTypeConfig/flySmashHitConfig.json", ReadShot<ShotType::Fly_Smash>},
    {MatchTuning::SpeedTables, ReadSpeedTables},
    {FOLDER "animationName/RVAnimationConfig.json", ReadAnimationNames},
    {FOLDER "view/swipConfig.json", ReadMember<&MatchTuning::swipConfig>},
    {FOLDER "camera/virtualCameraConfig.json", ReadMember<&MatchTuning::virtualCameraConfig>},
    {FOLDER "camera/subVirtualCameraConfig.json", ReadMember<&MatchTuning::subVirtualCameraConfig>},
};
#undef FOLDER

}  // namespace

std::span<const MatchTuning::Document> MatchTuning::Documents() {
    return AllDocuments;
}

std::vector<std::string> MatchTuning::Load(const std::filesystem::path& folder) {
    std::vector<std::string> errors;
    for (const Document& document : Documents()) {
        const auto content = engine::ReadFile(folder / document.path);
        // A file that cannot be read counts as one error and the loop goes on, so a single run
        // reports the problems of all documents.
        std::string error =
            content ? document.Read(*this, *content)
                    : fmt::format("{}: the file does not exist or cannot be read", document.path);
        if (!error.empty()) errors.push_back(std::move(error));
    }
    // The values of a document that failed to load were not replaced, so checking them would only
    // add misleading errors.
    return errors.empty() ? Check() : errors;
}
