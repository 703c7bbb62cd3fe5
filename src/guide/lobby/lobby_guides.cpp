#include "guide/lobby/lobby_guides.h"

#include <boost/algorithm/string/predicate.hpp>

#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/guide.h"
#include "ui/panels/messages.h"

namespace {

// Returns whether a panel never counts as the top one, although it covers all others: the guide
// itself, and the panel that blocks input while the game waits for the server.
bool NeverCountsAsTop(std::string_view view) {
    return view.starts_with(UIGuideView::Info().name) ||
           view.starts_with(UINetReqMask::Info().name);
}

// Returns whether touches pass through a panel, for example a short message. Such a panel can't
// cover the button that a guide shows. Also finds views that have just been closed.
bool LetsTouchesThrough(std::string_view view) {
    const UIMgr* const manager = UIMgr::Instance();
    const engine::SceneObject* const panel =
        manager && manager->m_Root ? manager->m_Root->Find(view) : nullptr;
    const auto* const group = panel ? panel->Get<engine::CanvasGroup>() : nullptr;
    return group && !group->blocksInput;
}

// Returns the open view that was created from this template, even if other views cover it. Returns
// null if there is none.
const UIView* OpenView(std::string_view name) {
    for (const PanelInfo* const panel : UIMgr::Registered()) {
        if (!boost::iequals(panel->path.substr(panel->path.rfind('/') + 1), name)) continue;
        for (const engine::Ref<UIView>& view : UIMgr::Opens())
            if (view && view->m_Uid == panel->uid) return view.Get();
    }
    return nullptr;
}

}  // namespace

LobbyGuides& LobbyGuides::GetInstance() {
    return engine::Engine::Part<LobbyGuides>();
}

void LobbyGuides::Init() {
    ClearData();
    publicViews_.clear();
    interval_ = FirstInterval;
    Events().Register(EventsDef::ON_VIEW_CHANGE, this, &LobbyGuides::OnViewChange);
    GuideModule::Use(this);
}

void LobbyGuides::ClearData() {
    force_.ClearData();
    weak_.ClearData();
}

void LobbyGuides::OnFrame() {
    sinceUpdate_ += engine::Clock::DeltaTime();
    if (sinceUpdate_ < interval_) return;
    interval_ = std::min(interval_ + 0.05f, LastInterval);
    UpdateGuide();
}

void LobbyGuides::UpdateGuide() {
    sinceUpdate_ = 0;
    force_.Update();
    if (!force_.IsInGuide())
        weak_.Update();
    else if (weak_.IsInGuide())
        weak_.StopGuide();
}

void LobbyGuides::OnViewChange(std::string view) {
    if (!NeverCountsAsTop(view) && !LetsTouchesThrough(view)) {
        force_.ViewChange();
        weak_.ViewChange();
    }
    sinceUpdate_ = 0;
    interval_ = FirstInterval;
}

const engine::SceneObject* LobbyGuides::ObjectAt(engine::Vector2 screen) {
    for (const engine::Hit& hit : engine::EventSystem::HitsAt(screen)) {
        const UIView* const view = hit.object->GetInParents<UIView>();
        if (!view || !NeverCountsAsTop(view->Object().Name())) return hit.object;
    }
    return nullptr;
}

// A panel can leave parts of the screen to the panels behind it, so this checks three points of the
// screen.
bool LobbyGuides::IsTopView(std::string_view panel) {
    const UIView* const view = OpenView(panel);
    if (!view) return false;
    const engine::Vector2 screen = engine::Screen::Size();
    for (const engine::Vector2 part :
         {engine::Vector2{1 / 2.0f, 1 / 2.0f}, {5 / 6.0f, 5 / 6.0f}, {1 / 3.0f, 1 / 3.0f}}) {
        const engine::SceneObject* const front = ObjectAt(screen * part);
        if (!front || front->GetInParents<UIView>() != view) continue;
        binding_ = view->Object().Get<GuideViewBinding>();
        return true;
    }
    return false;
}

void LobbyGuides::GenGuideTree(int guideId) {
    const Configs::GuideStepGroup* const row = GuideStepGroupManager::Get(guideId);
    if (!row)
        return engine::Log::Warning("Guide", "GuideStepGroup has no row {}: this guide is left out",
                                    guideId);
    (GuideHelper::IsForceGuide(guideId) ? force_ : weak_).GenGuideTree(*row);
}

void LobbyGuides::AddPublicViewProperties(UIViewProperties& nodes) {
    publicViews_.emplace_back(&nodes);
}

engine::SceneObject* LobbyGuides::GetPointObjFromPublicView(std::string_view name) const {
    for (auto nodes = publicViews_.rbegin(); nodes != publicViews_.rend(); ++nodes)
        if (engine::SceneObject* const node =
                *nodes ? (*nodes)->GetExportGameObject(name) : nullptr)
            return node;
    return nullptr;
}
