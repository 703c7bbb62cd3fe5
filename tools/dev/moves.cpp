// Movements of a character side by side, for those who draw them.
#include <fmt/format.h>

#include "command.h"
#include "engine/anim/animator.h"
#include "engine/draw/camera.h"
#include "engine/draw/light.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/scene/template.h"
#include "engine/tasks/step.h"
#include "match_view/characters/actor_ani.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/load_asset.h"
#include "options.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int Moments = 8;
constexpr float Column = 2.2f, Row = 2.9f;

// One moment of one movement.
class Figure : public engine::Owner {
  public:
    Figure(int sex, const AnimState& state, Vector3 place, float moment) {
        LoadAsset<engine::ViewTemplate>(
            this, RoleAssetHelper::GetActorBipPath(sex, true), [=, this](const auto& model) {
                if (!model) return;
                figure_ = &model->Instantiate();
                figure_->Transform().SetPosition(place);
                auto* const parts = figure_->Get<BoneCtrl>();
                parts->ReplacePart(ActorPart::Body, RoleAssetHelper::GetPartPath(
                                                        sex, ActorPart::Body, true, "body01"));
                parts->ReplacePart(ActorPart::Racket,
                                   "AssetRaw/Prop/Racket/racket_01/Prefab/racket_01.prefab");
                LoadAsset<engine::AnimationClip>(this, state.url, [=, this](const auto& clip) {
                    if (clip) Show(clip, moment);
                });
            });
    }

    void Turn(float degrees) {
        if (figure_) figure_->Transform().SetEuler({0, degrees, 0});
    }

  private:
    void Show(const engine::AssetRef<engine::AnimationClip>& clip, float moment) {
        auto* const animator = figure_->Get<engine::Animator>();
        animator->clips = {clip};
        animator->speed = 0;
        animator->Play(clip->name, moment);
    }

    engine::Ref<SceneObject> figure_;
};

int Moves(const std::vector<std::string>& arguments) {
    double turn = 150;
    std::vector<std::string> words;
    if (!dev::ReadOptions(arguments, {{"--turn", &turn}}, &words).empty() || words.size() < 3 ||
        (words[1] != "male01" && words[1] != "female01")) {
        fmt::print(stderr, "./dev moves OUT.png male01|female01 STATE... [--turn DEGREES]\n");
        return 2;
    }
    engine::Engine engine;
    engine::FinishWorkEveryFrame(true);
    AssetsManager::InitApp();
    const int sex = words[1] == "male01";
    const std::string path = "content/" + RoleAssetHelper::GetRoleAnimJson(sex);
    const auto text = engine::ReadFile(path);
    const auto list = engine::ReadRecord<ActorAni>(*text, path);
    if (!text || !list) {
        fmt::print(stderr, "{}{}\n", text.error, list.error);
        return 1;
    }
    int rows = 0;
    std::vector<std::unique_ptr<Figure>> figures;
    for (std::size_t i = 2; i < words.size(); ++i) {
        const auto state = std::ranges::find(list->list, words[i], &AnimState::name);
        if (state == list->list.end()) {
            fmt::print(stderr, "{}: there is no state {}\n", path, words[i]);
            return 1;
        }
        for (int column = 0; column < Moments; ++column) {
            const float share = static_cast<float>(column) / (Moments - 1);
            figures.push_back(std::make_unique<Figure>(
                sex, *state,
                Vector3(Column * (Moments - 1) * (share - 0.5f), -Row * static_cast<float>(rows)),
                share * 0.999f));
        }
        ++rows;
    }
    auto& camera = SceneObject::Create("MainCamera").AddComponent<engine::Camera>();
    camera.fieldOfView = 10;
    const float height = Row * static_cast<float>(rows);
    camera.Transform().SetPosition({0, Row - 0.25f - height / 2, -height / 0.175f});
    SceneObject::Create("Light").AddComponent<engine::Light>().Transform().SetEuler({50, 35, 0});
    engine::Screen::SetSize(1400, static_cast<int>(1400 / (Column * Moments) * height));
    for (int frame = 0; frame < 20; ++frame) {
        engine::Step(1 / 60.0);
        AssetsManager::Update();
    }
    for (const auto& figure : figures) figure->Turn(static_cast<float>(turn));
    return engine::Screen::SaveFrame(words[0]) ? 0 : 1;
}
DEV_COMMAND("moves", "OUT.png male01|female01 STATE...: movements of a character", Moves);

}  // namespace
