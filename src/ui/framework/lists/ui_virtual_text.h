// A long text, such as a user agreement. Each line is a row of a list, so only visible lines exist.
#pragma once

#include <map>

#include "engine/ui/text.h"
#include "ui/framework/lists/ui_virtual_list.h"

enum class VirtualTextWrapMode { ExistingLineBreaks, Character };

class UIVirtualText : public engine::Component {
  public:
    // The list that shows the lines. The text node in its row template sets the font. Null: uses
    // the list of this node or of a parent.
    engine::Ref<UIVirtualList> m_VirtualList;
    VirtualTextWrapMode m_WrapMode = VirtualTextWrapMode::Character;
    int m_TabSpaces = 4;
    bool m_RebuildOnEnable = true;

    const std::string& Text() const { return text_; }
    void SetText(std::string text);
    int LineCount() const { return static_cast<int>(lines_.size()); }
    // Splits the text again and shows its beginning. Waits until the list is ready.
    void Refresh();
    void ScrollToTop();

    void OnCreated() override { FindList(); }
    void OnEnabled() override;
    void OnFirstFrame() override { Refresh(); }
    void OnLateFrame() override;
    void OnRectangleResized() override;
    static constexpr int FrameOrder = UIVirtualList::FrameOrder - 1;
    BOOST_DESCRIBE_CLASS(UIVirtualText, (engine::Component),
                         (m_VirtualList, m_WrapMode, m_TabSpaces, m_RebuildOnEnable, SetText), (),
                         ())

  private:
    void FindList();
    engine::Text* LineTemplate() const;
    std::string FindMissingPart() const;
    float WrapWidth() const;
    float Advance(char32_t character, bool isBold);
    void ProvideItem(engine::SceneObject& item, int index) const;

    std::string text_;
    std::vector<std::string> lines_;
    std::map<std::pair<char32_t, bool>, float> advances_;
    float wrapWidth_ = -1, lineHeight_ = -1;
    bool isPending_ = false;
};
BOOST_DESCRIBE_ENUM(VirtualTextWrapMode, ExistingLineBreaks, Character)
