/*
 * Lets callers place and animate a figure without knowing whether its model has arrived. Each
 * setter records its change in pending_ and calls Apply, which does nothing until the load
 * callback has set view_. From then on, the same setters take effect at once.
 */
#include "match_view/crowd/audience_item.h"

#include "core/utils/ui_const.h"
#include "engine/tasks/random.h"
#include "match_view/load_asset.h"

using engine::Random;

AudienceItemBase::AudienceItemBase(const std::string& path) {
    LoadAsset<engine::ViewTemplate>(this, UIConst::ASSET_ROOT + path, [this](const auto& figure) {
        if (!figure) return;
        // view_ and animator_ must be set before Apply, which then carries out everything
        // requested so far.
        view_ = &figure->Instantiate();
        animator_ = view_->template GetInChildren<engine::Animator>(true);
        // Spectators should not move in exactly the same way.
        if (animator_) animator_->speed = Random::Range(1.0f, 1.15f);
        Apply();
    });
}

void AudienceItemBase::SetParent(engine::SceneObject& parent) {
    pending_.parent = &parent;
    Apply();
}
void AudienceItemBase::SetLocalPosition(engine::Vector3 position) {
    pending_.position = position;
    Apply();
}
void AudienceItemBase::SetLocalRotation(engine::Quaternion rotation) {
    pending_.rotation = rotation;
    Apply();
}
void AudienceItemBase::SetLocalScale(engine::Vector3 scale) {
    pending_.scale = scale;
    Apply();
}
void AudienceItemBase::PlayAnimation(const std::string& name) {
    pending_.animation = name;
    Apply();
}

// Repeated changes before loading overwrite each other, so only the last animation requested is
// played.
void AudienceItemBase::Apply() {
    if (!view_) return;
    // Taking the changes out empties pending_, so a later call does not restart an old animation.
    const PendingChanges changes = std::exchange(pending_, {});
    if (changes.parent) view_->SetParent(changes.parent.Get(), false);
    if (changes.position) view_->Transform().SetLocalPosition(*changes.position);
    if (changes.rotation) view_->Transform().SetLocalRotation(*changes.rotation);
    if (changes.scale) view_->Transform().SetLocalScale(*changes.scale);
    if (!changes.animation.empty() && animator_) animator_->Play(changes.animation);
}

// Figure 3 gives /Map/Audience/Audience03/audience03.prefab.
AudienceItem::AudienceItem(int figure)
    : AudienceItemBase(fmt::format("/Map/Audience/Audience0{0}/audience0{0}.prefab", figure)),
      Id(figure) {}

AudienceBubbleItem::AudienceBubbleItem()
    : AudienceItemBase(
          fmt::format("/Map/Audience/AudienceText/cheer_text0{}.prefab", Random::Range(1, 3))) {}
