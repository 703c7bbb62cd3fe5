// A debug window that lists the open bundles and the loaded files, with their sizes, references and
// dependencies. The list can be sorted and searched. A tap on a row shows its details.
//
//   DebugAssetDBManager::Open(AssetsManager::DB());  // shows the button that opens the window
#pragma once

#include <boost/describe/enum.hpp>
#include <set>

#include "assets/debug/debug_asset_info.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"

class AssetDB;
class DebugAssetDBManager;

// The item that shows a row of the list. There are only as many items as visible rows. They are
// reused when the list scrolls.
class DebugAssetDBItem : public engine::Component, public engine::PointerClickHandler {
  public:
    engine::Ref<engine::Text> content;
    engine::Ref<engine::Button> copyBtn;
    engine::Ref<engine::Image> image;

    int Index = 0;  // the number of the row, starting with 1; 0: unused
    engine::Ref<DebugAssetDBManager> manager;

    void OnPointerClick(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(DebugAssetDBItem, (engine::Component), (content, copyBtn, image), (), ())
};

class DebugAssetDBManager : public engine::Component {
  public:
    enum class ItemType { Bundle, Asset };
    enum class SortType { RefCount, Size, Depends, UsedAssets };
    BOOST_DESCRIBE_NESTED_ENUM(SortType, RefCount, Size, Depends, UsedAssets)

    // Returns null until Open() is called. The window is destroyed together with its database.
    static engine::Ref<DebugAssetDBManager> Instance();
    static DebugAssetDBManager& Open(AssetDB& db);

    engine::Ref<engine::Button> bundleBtn, assetBtn, moreOperateBtn, closeBtn, popupBtn;
    engine::Ref<engine::Button> showHiddenBtn, hideDisplayBtn;
    engine::Ref<engine::DropDown> sortDropDown;
    engine::Ref<engine::InputField> searchInputField;
    engine::Ref<engine::CanvasGroup> debugWindowCanvasGroup, debugPopupCanvasGroup, moreCanvasGroup;
    engine::Ref<engine::ScrollView> itemsScrollRect;
    engine::Ref<engine::Rectangle> itemsContentRt;

    void ShowWindow();
    void HideWindow();
    void SelectTab(ItemType tab);
    void Click(DebugAssetDBItem& item);

    // Returns the addresses of all rows in the list.
    std::vector<std::string> Urls() const;
    // Returns the number of the row that shows its details, starting with 1. Returns -1 if there is
    // none.
    int SelectedIndex() const { return selectItemIndex_; }

    BOOST_DESCRIBE_CLASS(DebugAssetDBManager, (engine::Component),
                         (bundleBtn, assetBtn, moreOperateBtn, closeBtn, popupBtn, showHiddenBtn,
                          hideDisplayBtn, sortDropDown, searchInputField, debugWindowCanvasGroup,
                          debugPopupCanvasGroup, moreCanvasGroup, itemsScrollRect, itemsContentRt),
                         (), ())

  private:
    struct Row {
        std::string url, text;
        std::int64_t refCount = 0, size = 0, depends = 0, usedAssets = 0;
    };

    void Connect(AssetDB& db);
    void ToggleMore();
    void HideDisplayed();
    void RepaintSortDropDown();
    void Sort();

    float HeightOf(int index) const;
    void ShowRows();
    DebugAssetDBItem& ItemFor(int index);
    void Paint(DebugAssetDBItem& item, int index, float top);

    AssetDB* db_ = nullptr;
    engine::Subscription dbEnds_;  // destroys this window when the database ends
    ItemType selectedItemType_ = ItemType::Bundle;
    SortType curSortType_ = SortType::RefCount;
    std::string searchInputContent_;      // in lower case
    std::set<std::string> inActiveUrls_;  // rows that the user has hidden

    std::vector<Row> rows_;
    std::vector<std::string> listed_;  // the addresses in both tabs that match the search
    int selectItemIndex_ = -1;
    float selectedHeight_ = 0;
    engine::AssetRef<engine::ViewTemplate> itemTemplate_;
    std::vector<engine::Ref<DebugAssetDBItem>> items_;
};
