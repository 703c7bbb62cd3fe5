// Fills the lists in content/Samples/lists.prefab with sample texts.
#include "engine/scene/component_type.h"
#include "ui/framework/controls/ui_content_fit.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lists/ui_virtual_text.h"

using engine::Text;

namespace {

// The five texts repeat while the number goes on: index 7 gives the number 8 and the third text,
// since 7 % 5 is 2.
std::string SampleText(int index) {
    constexpr const char* Texts[] = {"好球！", "明天再打一场吗？",
                                     "这一拍真快，我还没看清羽毛球就落地了。", "谢谢。",
                                     "反手要再练练：先转身，再抬肘，最后才是手腕。"};
    return fmt::format("{}  {}", index + 1, Texts[index % std::size(Texts)]);
}

// Fills the list on the same node with `count` rows. Supports all kinds of lists.
class SampleRows : public engine::Component {
  public:
    int count = 1000;
    engine::Ref<engine::SceneObject> cell;  // the template of a row, for lists without one

    void OnFirstFrame() override {
        // The kinds are tried in this order and the first one found wins, so a node with two of
        // them gets only one filled.
        if (auto* text = Object().Get<UIVirtualText>()) {
            std::string all;
            for (int i = 0; i < count; ++i)
                all += "<b>" + SampleText(i) + "</b> " + SampleText(i + 3) + "\n";
            // All rows go in as one string, one line for each. The offset of 3 puts two different
            // texts in a row: row 0 has the first and the fourth.
            text->SetText(all);
        } else if (auto* rows = Object().Get<UIVirtualList>()) {
            // The handler is set before the count, so it is in place when the list learns that it
            // has rows.
            rows->ItemProvideHandler = [](engine::SceneObject& row, int index) {
                row.GetInChildren<Text>()->text = fmt::format("第 {} 行", index + 1);
            };
            rows->SetItemCount(count);
        } else if (auto* list = Object().Get<ListLayout>()) {
            cells_.cell = cell;
            // The vector's zeros are never read; only its length counts, as the number of rows.
            // The callback returns the address of a cell that cells_ provides.
            cells_.Init(&list->Content(), std::vector<int>(count), [this](bool, int index) {
                engine::Rectangle& shown = cells_.Get(index, *cell);
                if (auto* bubble = shown.Object().Get<UITextContentFit>())
                    bubble->SetText(SampleText(index));
                else
                    shown.Object().GetInChildren<Text>()->text = std::to_string(index + 1);
                return &shown;
            });
            list->Bind(&cells_);
        }
    }
    BOOST_DESCRIBE_CLASS(SampleRows, (engine::Component), (count, cell), (), ())

  private:
    struct Cells : GridCollection<engine::Rectangle, int> {
        engine::Ref<engine::SceneObject> cell;
        // Asks for the real cell, so rows with longer texts can be taller. A cell of height 60
        // takes up 74 with the gap.
        float GetCellHeightAtIndex(int index) override {
            constexpr float Gap = 14;
            return Get(index, *cell).Height() + Gap;
        }
    };
    Cells cells_;
};
COMPONENT(SampleRows);

}  // namespace
