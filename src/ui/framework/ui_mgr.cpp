#include "ui/framework/ui_mgr.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

#include "assets/assets_manager.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/ui/input.h"
#include "ui/framework/guide_view_binding.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_feature_registry.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

using engine::Log;
using engine::Ref;

COMPONENT(UIMgr);

namespace {

// Keeps a removed panel in memory until its view is destroyed, because buttons and animations of
// the view may still call the panel.
struct FormerPanel : engine::Component {
    std::shared_ptr<IUIViewBehaviour> panel;
};
COMPONENT(FormerPanel);

struct ViewRegistry {
    Ref<UIMgr> manager;
    // All panels, in the order in which they were first used.
    std::vector<std::shared_ptr<IUIViewBehaviour>> panels;
    std::vector<Ref<UIView>> opens;
    std::map<int, Ref<UIView>> views;
    // Maps the uid of each open view to the panel that uses the view. Two panels may have the same
    // uid and share a view.
    std::map<int, IUIViewBehaviour*> panelsByUid;
    // The uids for which UIFeatureRegistry::OnDependFixOnEditor() was called. It is called only
    // once for each uid.
    std::set<int> reportedUids;
    FixStack<int> history{32};
    // SetSprite() copies this pointer for each image, until the image is loaded.
    std::shared_ptr<int> imageLoads = std::make_shared<int>();
    std::unique_ptr<IUIViewsSorter> sorter = std::make_unique<UIViewSorterDefault>();

    UIView* Find(int uid) {
        const auto found = views.find(uid);
        return found == views.end() ? nullptr : found->second.Get();
    }
    void CloseView(const UIView* view) {
        std::erase_if(opens, [view](const auto& open) { return !open || open.Get() == view; });
    }
    void Sort() {
        std::vector<UIView*> open;
        for (const Ref<UIView>& view : opens)
            if (view) open.push_back(view.Get());
        sorter->Sort(std::move(open));
    }
    // Returns the panel that uses this view, or null.
    IUIViewBehaviour* PanelOf(const Ref<UIView>& view) const {
        const auto user = view ? panelsByUid.find(view->m_Uid) : panelsByUid.end();
        return user == panelsByUid.end() ? nullptr : user->second;
    }
    // Returns the uid of the matching panel whose view was opened last, or 0.
    template <class Predicate>
    int FindLastOpen(Predicate matches) const {
        for (auto view = opens.rbegin(); view != opens.rend(); ++view)
            if (const IUIViewBehaviour* const panel = PanelOf(*view);
                panel && std::invoke(matches, *panel))
                return panel->Uid();
        return 0;
    }
    bool IsPanelLoading() const {
        return std::ranges::any_of(
            panels, [](const auto& panel) { return panel->State() == UIState::Loading; });
    }
    bool AreImagesLoading() const { return imageLoads.use_count() > 1; }
    // Returns the open panel whose view was opened last, or null.
    IUIViewBehaviour* Top() const { return opens.empty() ? nullptr : PanelOf(opens.back()); }
};

ViewRegistry& Registry() {
    return engine::Engine::Part<ViewRegistry>();
}

// The panel classes, by panel name. The uid can't be the key, because two panels may have the same.
std::map<std::string, PanelType, std::less<>>& PanelTypes() {
    static std::map<std::string, PanelType, std::less<>> types;
    return types;
}

const PanelType* FindType(const PanelInfo& info) {
    const auto type = PanelTypes().find(info.name);
    return type == PanelTypes().end() ? nullptr : &type->second;
}

// Returns null if the panel object does not exist. Close() and IsOpen() use this, because they must
// not create panels while CloseAll() removes them.
IUIViewBehaviour* FindCreated(const PanelInfo& info) {
    for (const auto& panel : Registry().panels)
        if (panel->Info().name == info.name) return panel.get();
    return nullptr;
}

std::string Dependencies(const PanelInfo& info) {
    return fmt::format("deps/deps_{}", info.path.substr(info.path.rfind('/') + 1));
}

std::string TemplatePath(const IUIViewBehaviour& panel) {
    return fmt::format("AssetRaw/{}.prefab", panel.Info().path);
}

void DispatchChange(const IUIViewBehaviour& panel) {
    if (panel.View()) Dispatch(EventsDef::ON_VIEW_CHANGE, panel.View()->Object().Name());
}

// Guides look for buttons only in the panel that was opened last. This adds the buttons of the
// bottom menu to that panel's list, so that guides can point at them, too.
void AddBottomMenu(const UIView& view) {
    const UIView* const menu = Registry().Find(UIBottomMenu::Uid);
    auto* const own = view.Object().Get<GuideViewBinding>();
    auto* const shared = menu ? menu->Object().Get<GuideViewBinding>() : nullptr;
    if (own && shared && own != shared) own->AddChild(*shared);
}

}  // namespace

bool RegisterPanel(PanelType type) {
    // Panels of the same uid share one view, so they need the same template.
    for (const auto& [name, other] : PanelTypes())
        if (other.info->uid == type.info->uid && other.info->path != type.info->path)
            throw std::logic_error(
                fmt::format("{} and {} have the same uid {}, but different templates: give one of "
                            "them a new uid",
                            type.info->name, name, type.info->uid));
    return PanelTypes().emplace(type.info->name, type).second;
}

IUIViewBehaviour& UIMgr::FindOrCreate(const PanelType& type) {
    if (IUIViewBehaviour* const created = FindCreated(*type.info)) return *created;
    const auto created = type.make();
    created->info_ = type.info;
    Registry().panels.push_back(created);
    if (Registry().reportedUids.insert(created->Uid()).second)
        UIFeatureRegistry::OnDependFixOnEditor(Dependencies(*type.info));
    return *created;
}

std::vector<const PanelInfo*> UIMgr::Registered() {
    std::vector<const PanelInfo*> infos;
    for (const auto& [name, type] : PanelTypes()) infos.push_back(type.info);
    return infos;
}

IUIViewBehaviour& Panels::Find(const PanelInfo& panel) {
    const PanelType* const type = FindType(panel);
    if (!type) throw std::logic_error(fmt::format("[UI] Error: 未注册 界面 < {} >!!", panel.name));
    return UIMgr::FindOrCreate(*type);
}

void Panels::Open(const PanelInfo& panel, Action opened, Action failed) {
    if (FindType(panel)) return Find(panel).Open(std::move(opened), std::move(failed));
    LogMissingPanel(panel.name);
    if (failed) failed();
}

void Panels::Preload(const PanelInfo& panel, Action loaded) {
    if (FindType(panel)) return Find(panel).Preload(std::move(loaded));
    LogMissingPanel(panel.name);
    if (loaded) loaded();
}

void Panels::Close(const PanelInfo& panel) {
    IUIViewBehaviour* const created = FindCreated(panel);
    if (!created) return;
    created->StopWaiting();
    created->Close();
}

bool Panels::IsOpen(const PanelInfo& panel) {
    const IUIViewBehaviour* const created = FindCreated(panel);
    return created && created->State() == UIState::Open;
}

engine::Signal<const std::string&>& Panels::Called() {
    struct Part {
        engine::Signal<const std::string&> called;
    };
    return engine::Engine::Part<Part>().called;
}

std::shared_ptr<void>& Panels::Replacement(const void* call) {
    struct Part {
        std::map<const void*, std::shared_ptr<void>> functions;
    };
    return engine::Engine::Part<Part>().functions[call];
}

void Panels::LogMissingPanel(const std::string& call) {
    Log::Warning("UI", "[UI] {}: 未注册 界面", call);
}

void Panels::LogMissingView(const std::string& call) {
    Log::Info("UI", "{}: ignored, because the panel was never opened or is destroyed", call);
}

UIMgr* UIMgr::Instance() {
    return Registry().manager.Get();
}

void UIMgr::OnCreated() {
    Registry().manager = this;
    for (const Ref<UIView>& view : m_PreLoadViews)
        if (view) Registry().views[view->m_Uid] = view;
}

void UIMgr::SetBackground(bool shown) {
    const UIMgr* manager = Instance();
    if (!manager) return;
    KeepFrame();
    for (const auto& background : {manager->m_imgBg, manager->m_imgBgWhite})
        if (background) background->SetActive(shown);
}

void UIMgr::KeepFrame() {
    // Lists that scroll always load more images, so images have less time.
    constexpr double LongestForImages = 0.05;  // seconds
    // After its response, the server may send further messages before the reward. Each takes a
    // frame.
    constexpr double LongestForRewards = 0.05;
    const double imageEnd = engine::Clock::UnscaledTime() + LongestForImages;
    KeepFrameWhile([imageEnd, rewardEnd = 0.0]() mutable {
        const double now = engine::Clock::UnscaledTime();
        if (Turns::IsPanelComing()) rewardEnd = now + LongestForRewards;
        return now < rewardEnd || Registry().IsPanelLoading() ||
               (Registry().AreImagesLoading() && now < imageEnd);
    });
}
void UIMgr::KeepFrameWhile(std::function<bool()> isLoading) {
    const bool isInMatch = UIGameTips::IsOpen();  // a match must never stand still
    if (!isInMatch) engine::Screen::KeepFrameWhile(std::move(isLoading));
}

const std::vector<Ref<UIView>>& UIMgr::Opens() {
    return Registry().opens;
}
bool UIMgr::IsLoaded(int uid) {
    return Registry().Find(uid) != nullptr;
}
bool UIMgr::IsOpen(int uid) {
    return std::ranges::any_of(
        Registry().opens, [uid](const Ref<UIView>& view) { return view && view->m_Uid == uid; });
}
bool UIMgr::IsTopView(int uid) {
    const auto& opens = Registry().opens;
    return !opens.empty() && opens.back() && opens.back()->m_Uid == uid;
}
int UIMgr::CurrentPage() {
    return Registry().FindLastOpen(&IUIViewBehaviour::IsPage);
}
int UIMgr::CurrentPageOrWindow() {
    return Registry().FindLastOpen(
        [](const IUIViewBehaviour& panel) { return panel.IsPage() || panel.IsOverTab(); });
}
const FixStack<int>& UIMgr::History() {
    return Registry().history;
}

void UIMgr::InstantiateAsync(IUIViewBehaviour& panel, Initialize initialize) {
    if (panel.State() == UIState::Open) return initialize(panel.View());
    if (panel.State() == UIState::Failed) {
        Log::Error("UI", "Error: 界面加载异常!!");
        return initialize(nullptr);
    }
    panel.SetState(UIState::Loading);
    CreateView(panel, [&panel, initialize = std::move(initialize)](UIView* view) {
        if (!view) return initialize(nullptr);
        // The panel was closed while its template was loading.
        if (panel.State() == UIState::Cancel || panel.State() == UIState::Close) {
            Log::Info("UI", "Warning: 界面开启被撤销!!");
            return initialize(nullptr);
        }
        Show(panel, *view, initialize);
    });
}

void UIMgr::PrepareView(IUIViewBehaviour& panel) {
    if (panel.State() != UIState::Failed) CreateView(panel, [](UIView*) {});
}

void UIMgr::CreateView(IUIViewBehaviour& panel, const Initialize& created) {
    if (UIView* view = Registry().Find(panel.Uid())) return created(view);
    UIFeatureRegistry::LoadAsync(Dependencies(panel.Info()),
                                 [panel = Ref(&panel), created](const std::string&) {
                                     if (panel) LoadView(*panel, created);
                                 });
}

void UIMgr::LoadView(IUIViewBehaviour& panel, const Initialize& created) {
    const std::string path = TemplatePath(panel);
    if (UIView* ready = UIFeatureRegistry::Instantiate(path)) {
        ready->Object().SetActive(false);
        Registry().views[panel.Uid()] = ready;
        return created(ready);
    }
    AssetsManager::Load(
        &panel, path,
        [&panel, path, created](const engine::AssetRef<engine::ViewTemplate>& source) {
            // The view exists already if it was requested twice while its template was loading.
            UIView* const existing = Registry().Find(panel.Uid());
            created(existing ? existing : BuildView(*source, path, panel));
        },
        [&panel, path, created](const std::string& reason) {
            Log::Error("UI", "Error: not found asset {} prefab: {}", path, reason);
            panel.SetState(UIState::Failed);
            created(nullptr);
        });
}

// Creates the view. It stays hidden until Show().
UIView* UIMgr::BuildView(const engine::ViewTemplate& source, const std::string& path,
                         IUIViewBehaviour& panel) {
    engine::SceneObject* root = Instance() ? Instance()->m_Root.Get() : nullptr;
    if (!root)
        Log::Error("UI",
                   "{}: the scene has no UIMgr with a root node, so the view is not under the "
                   "other panels",
                   path);
    engine::SceneObject& object = source.Instantiate(root);
    UIView* view = object.Get<UIView>();
    if (!view) {
        Log::Error("UI", "Error: prefab missing UIView: {}", path);
        object.Destroy();
        panel.SetState(UIState::Failed);
        return nullptr;
    }
    object.SetActive(false);
    view->m_Uid = panel.Uid();
    Registry().views[panel.Uid()] = view;
    return view;
}

void UIMgr::Show(IUIViewBehaviour& panel, UIView& view, const Initialize& initialize) {
    ViewRegistry& registry = Registry();
    registry.CloseView(&view);
    if (IUIViewBehaviour* top = registry.Top(); top && top != &panel) top->DeFocus();
    registry.panelsByUid[panel.Uid()] = &panel;
    panel.SetState(UIState::Open);
    if (UIMgr* manager = Instance()) {
        if (manager->m_Root) view.Object().SetParent(manager->m_Root.Get());
        if (!view.m_Canvas.empty() && view.m_Canvas[0] &&
            view.m_Canvas[0]->renderMode != engine::RenderMode::Overlay)
            view.m_Canvas[0]->worldCamera = manager->m_Cam;
    }
    registry.history.Push(panel.Uid());
    registry.opens.push_back(&view);
    registry.Sort();
    view.Object().SetActive(true);
    AddBottomMenu(view);
    initialize(&view);
    if (Turns::ClosesOnTouch(panel.Info().name))
        engine::Input::Events().Add(panel.WhileOpen(), [&panel](const engine::WindowEvent& event) {
            if (event.kind == engine::WindowEvent::Kind::Down) panel.Close();
        });
    panel.Focus();
    DispatchChange(panel);
    KeepFrame();
}

void UIMgr::Preload(IUIViewBehaviour& panel, std::function<void()> callback) {
    // `callback` is also called if loading fails. The error is reported when the panel is opened.
    const auto end = [callback = std::move(callback)] {
        if (callback) callback();
    };
    AssetsManager::Load(
        &panel, TemplatePath(panel),
        [end](const engine::AssetRef<engine::ViewTemplate>&) { end(); },
        [end](const std::string&) { end(); });
}

void UIMgr::Hide(IUIViewBehaviour& panel) {
    if (panel.State() == UIState::Close) return;
    KeepFrame();
    // Ends the panel's turn, so that the next panel can appear (see turns.h).
    panel.turn_.End();
    ViewRegistry& registry = Registry();
    panel.SetState(UIState::Close);
    panel.EndWhileOpen();
    if (UIView* view = registry.Find(panel.Uid())) {
        registry.CloseView(view);
        view->Object().SetActive(false);
        registry.Sort();
    }
    registry.panelsByUid.erase(panel.Uid());
    DispatchChange(panel);
    // The panel that is on top after this gets the focus before the closed panel loses it.
    if (IUIViewBehaviour* top = registry.Top()) top->Focus();
    panel.DeFocus();
}

void UIMgr::Destroy(IUIViewBehaviour& panel) {
    Hide(panel);
    if (UIView* view = Registry().Find(panel.Uid())) view->Object().Destroy();
    Registry().views.erase(panel.Uid());
}

void UIMgr::Remove(IUIViewBehaviour& panel) {
    auto& panels = Registry().panels;
    const auto found = std::find_if(panels.begin(), panels.end(),
                                    [&](const auto& other) { return other.get() == &panel; });
    if (found == panels.end()) return;
    panel.EndLife();
    std::erase_if(Registry().panelsByUid, [&](const auto& user) { return user.second == &panel; });
    // This function may have been called by the panel itself, so the panel must exist until the
    // function has returned.
    engine::KeepForThisFrame(*found);
    if (panel.View()) panel.View()->Object().AddComponent<FormerPanel>().panel = *found;
    panels.erase(found);
}

void UIMgr::CloseAll() {
    SetBackground(true);
    for (const auto& panel : std::vector(Registry().panels)) panel->Dispose();
    Registry().Sort();
}

void UIMgr::SetSprite(engine::Image& image, const std::string& path, const std::string& standIn) {
    const auto set = [set = image.AwaitSprite(), load = Registry().imageLoads](
                         const engine::AssetRef<engine::Sprite>& sprite) { set(sprite); };
    AssetsManager::Load(&image, path, set, [&image, set, path, standIn](const std::string&) {
        if (!standIn.empty()) return AssetsManager::Load(&image, standIn, set);
        const auto missing = std::make_shared<engine::Sprite>();
        missing->name = path;
        set(missing);
    });
}
