#include "assets/debug/debug_asset_db_manager.h"

#include <boost/describe/enumerators.hpp>

#include "assets/asset_db.h"
#include "assets/debug/debug_asset_db_template.h"
#include "engine/device/application.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"

using engine::CanvasGroup;
using engine::Color;
using engine::Rectangle;
using engine::Ref;
using engine::ViewTemplate;

COMPONENT(DebugAssetDBItem);
COMPONENT(DebugAssetDBManager);

namespace {

// Background of the even rows.
constexpr Color ItemNormalColor1{60 / 255.f, 60 / 255.f, 60 / 255.f, 178 / 255.f};
constexpr Color ItemNormalColor2{50 / 255.f, 50 / 255.f, 50 / 255.f, 178 / 255.f};
constexpr Color ItemSelectedColor{84 / 255.f, 124 / 255.f, 180 / 255.f, 178 / 255.f};
constexpr Color SelectedBtnColor{128 / 255.f, 128 / 255.f, 128 / 255.f, 1};

struct OpenWindow {
    Ref<DebugAssetDBManager> view;
};

engine::AssetRef<ViewTemplate> Read(std::string_view text) {
    struct : engine::AssetSource {
        engine::AssetRef<engine::Asset> Find(std::string_view, const std::type_info&) override {
            return nullptr;
        }
    } none;
    const auto view = ViewTemplate::Read(text, "DebugAssetDB", none);
    if (!view) throw std::logic_error(view.error);
    return *view;
}

void SetShown(CanvasGroup& group, bool shown) {
    group.alpha = shown ? 1 : 0;
    group.interactable = group.blocksInput = shown;
}

// Replaces each tab with four spaces, because the game's fonts can't show tabs.
std::string Indented(std::string_view text) {
    std::string shown;
    for (char character : text)
        shown.append(character == '\t' ? 4 : 1, character == '\t' ? ' ' : character);
    return shown;
}

engine::Text& LabelOf(const engine::Button& button) {
    return *button.Object().Find("Label")->Get<engine::Text>();
}

}  // namespace

void DebugAssetDBItem::OnPointerClick(const engine::PointerEvent&) {
    if (manager) manager->Click(*this);
}

Ref<DebugAssetDBManager> DebugAssetDBManager::Instance() {
    return engine::Engine::Part<OpenWindow>().view;
}

DebugAssetDBManager& DebugAssetDBManager::Open(AssetDB& db) {
    Ref<DebugAssetDBManager>& view = engine::Engine::Part<OpenWindow>().view;
    if (!view) {
        view = Read(DebugAssetDBTemplate)->Instantiate().Get<DebugAssetDBManager>();
        view->Object().KeepAcrossScenes();
        view->Connect(db);
    }
    return *view;
}

void DebugAssetDBManager::Connect(AssetDB& db) {
    db_ = &db;
    dbEnds_ = db.GetLife().OnEnd([this] { Object().Destroy(); });
    itemTemplate_ = Read(DebugAssetDBItemTemplate);
    const engine::Life life = GetLife();
    popupBtn->onClick.Add(life, [this] { SelectTab(ItemType::Bundle); });
    bundleBtn->onClick.Add(life, [this] {
        if (selectedItemType_ != ItemType::Bundle) SelectTab(ItemType::Bundle);
    });
    assetBtn->onClick.Add(life, [this] {
        if (selectedItemType_ != ItemType::Asset) SelectTab(ItemType::Asset);
    });
    sortDropDown->onChanged.Add(life, [this](int choice) {
        curSortType_ = static_cast<SortType>(choice);
        if (rows_.size() > 1) ShowWindow();
    });
    searchInputField->onChanged.Add(life, [this](const std::string& text) {
        if (debugWindowCanvasGroup->alpha < 0.5f) return;
        searchInputContent_ = FixedStringUtil::ToLower(FixedString512(text)).View();
        ShowWindow();
    });
    moreOperateBtn->onClick.Add(life, [this] { ToggleMore(); });
    showHiddenBtn->onClick.Add(life, [this] {
        inActiveUrls_.clear();
        ShowWindow();
    });
    hideDisplayBtn->onClick.Add(life, [this] { HideDisplayed(); });
    closeBtn->onClick.Add(life, [this] { HideWindow(); });
    itemsScrollRect->onChanged.Add(life, [this](engine::Vector2) { ShowRows(); });
    HideWindow();
}

void DebugAssetDBManager::SelectTab(ItemType tab) {
    selectedItemType_ = tab;
    RepaintSortDropDown();
    ShowWindow();
}

// Updates the options of the sort menu. Bundles can also be sorted by the numbers of dependencies
// and used assets, which single files do not have.
void DebugAssetDBManager::RepaintSortDropDown() {
    sortDropDown->options.clear();
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<SortType>>([&](auto type) {
        if (selectedItemType_ == ItemType::Bundle || type.value < SortType::Depends)
            sortDropDown->AddOption(type.name);
    });
    sortDropDown->value = std::min(static_cast<int>(curSortType_),
                                   static_cast<int>(sortDropDown->options.size()) - 1);
}

void DebugAssetDBManager::HideWindow() {
    SetShown(*debugWindowCanvasGroup, false);
    SetShown(*debugPopupCanvasGroup, true);
    SetShown(*moreCanvasGroup, false);
    searchInputContent_.clear();
    searchInputField->SetText("");
    rows_.clear();
    ShowRows();
}

void DebugAssetDBManager::ShowWindow() {
    SetShown(*debugWindowCanvasGroup, true);
    SetShown(*debugPopupCanvasGroup, false);
    SetShown(*moreCanvasGroup, false);

    const DebugAssetDBInfo info = db_->GetDebugAssetDBInfo();
    rows_.clear();
    listed_.clear();
    const auto add = [&](const auto& entry, ItemType tab, std::size_t depends, std::size_t used) {
        const std::string url = entry.url.ToString();
        if (url.find(searchInputContent_) == url.npos || inActiveUrls_.contains(url)) return;
        listed_.push_back(url);
        if (tab == selectedItemType_)
            rows_.push_back({url, entry.ToString(), entry.refCount, entry.size,
                             static_cast<std::int64_t>(depends), static_cast<std::int64_t>(used)});
    };
    for (const DebugBundleInfo& bundle : info.bundleInfos)
        add(bundle, ItemType::Bundle, bundle.dependencies.size(), bundle.usedAssets.size());
    for (const DebugAssetInfo& asset : info.assetInfos) add(asset, ItemType::Asset, 0, 0);
    Sort();

    selectItemIndex_ = -1;
    itemsScrollRect->StopMovement();
    itemsContentRt->anchoredPosition.y = 0;
    bundleBtn->Object().Get<engine::Image>()->color =
        selectedItemType_ == ItemType::Bundle ? SelectedBtnColor : Color();
    assetBtn->Object().Get<engine::Image>()->color =
        selectedItemType_ == ItemType::Asset ? SelectedBtnColor : Color();
    for (const Ref<DebugAssetDBItem>& item : items_) item->Index = 0;
    ShowRows();
}

void DebugAssetDBManager::Sort() {
    const auto key = [type = curSortType_, tab = selectedItemType_](const Row& row) {
        if (type == SortType::Size) return std::pair(row.size, row.refCount);
        if (type == SortType::RefCount || tab == ItemType::Asset)
            return std::pair(row.refCount, row.size);
        return std::pair(type == SortType::Depends ? row.depends : row.usedAssets, row.refCount);
    };
    std::sort(rows_.begin(), rows_.end(),
              [&](const Row& a, const Row& b) { return key(a) > key(b); });
}

void DebugAssetDBManager::ToggleMore() {
    SetShown(*moreCanvasGroup, moreCanvasGroup->alpha < 0.5f);
    LabelOf(*showHiddenBtn).text = fmt::format("Show hidden items\n({})", inActiveUrls_.size());
    LabelOf(*hideDisplayBtn).text = fmt::format("Hide display items\n({})", listed_.size());
}

void DebugAssetDBManager::HideDisplayed() {
    inActiveUrls_.insert(listed_.begin(), listed_.end());
    HideWindow();
}

void DebugAssetDBManager::Click(DebugAssetDBItem& item) {
    SetShown(*moreCanvasGroup, false);
    selectedHeight_ = HeightOf(0);
    selectItemIndex_ = item.Index == selectItemIndex_ ? -1 : item.Index;
    // The first call sets the text of the selected row, whose height is then measured. The second
    // call gives the row this height.
    ShowRows();
    selectedHeight_ = item.content->PreferredHeight() + 20;
    ShowRows();
}

std::vector<std::string> DebugAssetDBManager::Urls() const {
    std::vector<std::string> urls;
    for (const Row& row : rows_) urls.push_back(row.url);
    return urls;
}

float DebugAssetDBManager::HeightOf(int index) const {
    return index == selectItemIndex_ ? selectedHeight_
                                     : itemTemplate_->Root().Get<Rectangle>()->sizeDelta.y;
}

void DebugAssetDBManager::ShowRows() {
    const float from = itemsContentRt->anchoredPosition.y;
    const float to = from + Rectangle::Of(itemsScrollRect->Object())->Height();
    std::vector<std::pair<int, float>> visible;  // index of a row and its distance from the top
    float top = 0;
    for (int index = 1; index <= static_cast<int>(rows_.size()); ++index) {
        const float height = HeightOf(index);
        if (top + height > from && top < to) visible.emplace_back(index, top);
        top += height;
    }
    itemsContentRt->SetHeight(top);

    for (const Ref<DebugAssetDBItem>& item : items_)
        if (visible.empty() || item->Index < visible.front().first ||
            item->Index > visible.back().first)
            item->Index = 0;
    for (const auto& [index, distance] : visible) Paint(ItemFor(index), index, distance);
    for (const Ref<DebugAssetDBItem>& item : items_) item->Object().SetActive(item->Index > 0);
}

// Returns the item that shows a row of the list. If no item shows it yet, uses a free one or
// creates a new one.
DebugAssetDBItem& DebugAssetDBManager::ItemFor(int index) {
    for (int wanted : {index, 0})
        for (const Ref<DebugAssetDBItem>& item : items_)
            if (item->Index == wanted) return *item;
    DebugAssetDBItem& item =
        *itemTemplate_->Instantiate(&itemsContentRt->Object()).Get<DebugAssetDBItem>();
    item.manager = this;
    item.copyBtn->onClick.Add(GetLife(), [this, &item] {
        engine::Application::SetClipboard(rows_.at(item.Index - 1).text);
    });
    return *items_.emplace_back(&item);
}

void DebugAssetDBManager::Paint(DebugAssetDBItem& item, int index, float top) {
    const bool isSelected = index == selectItemIndex_;
    const std::string& text = rows_[index - 1].text;
    item.Index = index;
    item.content->text = fmt::format(
        "{}. {}", index, Indented(text.substr(0, isSelected ? text.npos : text.find('\n'))));
    item.content->wrap = isSelected;
    item.copyBtn->Object().SetActive(isSelected);
    item.image->color = isSelected       ? ItemSelectedColor
                        : index % 2 == 0 ? ItemNormalColor1
                                         : ItemNormalColor2;
    Rectangle& rectangle = *Rectangle::Of(item.Object());
    rectangle.anchoredPosition.y = -top;
    rectangle.SetHeight(HeightOf(index));
}
