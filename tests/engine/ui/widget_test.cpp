/*
 * Operates each widget as a user would, with touches, keys and window events, and checks its
 * state, its callbacks and sometimes its pixels. Callbacks often append to a string or a list, so
 * that one comparison covers their values, number and order. Frames have to pass between an input
 * and the check of anything that is laid out or animated, and longer pauses keep two taps from
 * counting as a double click. Positions are in units of the canvas, measured from its bottom left
 * corner.
 */
#include "engine/device/application.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

class WidgetTest : public UiTest {
  protected:
    // Adds a widget that can be touched.
    template <class T>
    T& AddWidget(Rect place) {
        T& widget = Add<T>(canvas, place);
        widget.Object().template AddComponent<HitTarget>();
        return widget;
    }
    // Moves the pointer in equal steps with a frame after each. The last step has the factor 1, so
    // the pointer reaches `to` while it is still down. From 60 to 300 in two frames, it stops at
    // 180 and 300.
    void Drag(Vector2 from, Vector2 to, int frames = 5) {
        Input::Down(from);
        for (int i = 1; i <= frames; ++i) {
            Input::Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
            Frame();
        }
        Input::Up(to);
        Frame();
    }
};

TEST_F(WidgetTest, ToggleNotifiesUnlessIsOnIsSetDirectly) {
    Toggle& toggle = AddWidget<Toggle>({0, 0, 100, 100});
    std::string received;
    toggle.onChanged.Add(toggle.GetLife(), [&](bool on) { received += on ? "on " : "off "; });
    // Writing the field directly is silent, even after the next frame.
    toggle.isOn = true;
    Frame();
    EXPECT_EQ(received, "");
    Tap({50, 50});
    toggle.SetOn(true);
    toggle.SetOn(true);
    // The tap turns the toggle off, the first `SetOn` turns it on, and the second changes nothing
    // and so isn't reported.
    EXPECT_EQ(received, "off on ");
}

TEST_F(WidgetTest, SliderFillShowsTheValue) {
    Slider& slider = AddWidget<Slider>({0, 0, 200, 20});
    slider.fill = &Add<Rectangle>(slider.Object(), {0, 0, 0, 20});
    struct {
        // The value may lie outside the range: 25 of 0 to 10 fills the whole slider. If both
        // limits are equal, nothing is filled. From right to left, 15 of 10 to 20 fills the right
        // half, from 100 to 200.
        float min, max, value;
        SliderDirection direction;
        float from, to;  // start and end of the filled part, in units; the slider is 200 units wide
    } cases[] = {
        {0, 10, 5, SliderDirection::LeftToRight, 0, 100},
        {0, 10, 25, SliderDirection::LeftToRight, 0, 200},
        {10, 20, 15, SliderDirection::RightToLeft, 100, 200},
        {0, 0, 5, SliderDirection::LeftToRight, 0, 0},
    };
    for (const auto& [min, max, value, direction, from, to] : cases) {
        slider.minValue = min;
        slider.maxValue = max;
        slider.value = value;
        slider.direction = direction;
        // The slider places its fill during the frame, so the rectangle is only read afterwards.
        Frame();
        const Rect shown = slider.fill->ScreenRect();
        EXPECT_EQ(shown.x, from);
        EXPECT_EQ(shown.Right(), to);
    }
}

TEST_F(WidgetTest, SliderFollowsThePointer) {
    Slider& slider = AddWidget<Slider>({0, 0, 200, 20});
    slider.maxValue = 10;
    slider.wholeNumbers = true;
    std::vector<float> received;
    slider.onChanged.Add(slider.GetLife(), [&](float value) { received.push_back(value); });
    Drag({60, 10}, {300, 10}, 2);
    // The pointer is at 60, 180 and 300 of a width of 200. This gives 3 and 9 of 10, and the last
    // position is beyond the end and stays at 10.
    EXPECT_EQ(received, (std::vector<float>{3, 9, 10}));
}

TEST_F(WidgetTest, InputFieldEditsTypedText) {
    InputField& field = AddWidget<InputField>({0, 0, 200, 50});
    field.label = &Add<Text>(field.Object(), {0, 0, 200, 50});
    std::string received;
    field.onChanged.Add(field.GetLife(), [&](const std::string& text) { received += text + "|"; });
    field.onSelected.Add(field.GetLife(), [&] { received += "in|"; });
    field.onDeselected.Add(field.GetLife(), [&] { received += "out|"; });
    field.onSubmit.Add(field.GetLife(), [&](const std::string& text) { received += "!" + text; });

    // No field has the focus, so this text must neither arrive now nor after the tap.
    Input::Type("nobody listens");
    Tap({50, 20});
    field.characterLimit = 4;
    Input::Type("羽毛");
    Input::Press("Left");
    Input::Type("abc");
    Input::Press("Backspace");
    Input::Press("Delete");
    Frame();
    // "Left" puts the caret between 羽 and 毛. Of "abc" only "ab" fits into the limit of 4.
    // Backspace then removes the b before the caret, and Delete the 毛 after it. Each call of
    // `Type` is reported once, not once per character.
    EXPECT_EQ(received, "in|羽毛|羽ab毛|羽a毛|羽a|");
    EXPECT_EQ(field.label->text, "羽a");

    received.clear();
    Input::Press("Return");
    Frame();
    // Return submits the text and then takes the focus away, in this order.
    EXPECT_EQ(received, "!羽aout|");
    Tap({50, 20});
    Tap({500, 500});
    // A tap elsewhere ends the input without submitting it.
    EXPECT_EQ(received, "!羽aout|in|out|");

    // Writing `text` directly bypasses the filter of `SetText`, so the keys meet bytes that form
    // no character.
    field.text = "\x80\x80";  // not valid UTF-8
    Tap({50, 20});
    Input::Press("Left");
    Input::Press("Delete");
    Frame();
    EXPECT_EQ(field.text, "");
}

TEST_F(WidgetTest, InputFieldComposesSeparateAccents) {
    InputField& field = AddWidget<InputField>({0, 0, 400, 50});
    field.characterLimit = 6;
    Tap({50, 20});
    Input::Type("Nguye\u0302\u0303n Van");
    Frame();
    // Accents are combined before the limit is applied: ễ counts as one character, so "Nguyễn" has
    // exactly 6 and only " Van" is cut off.
    EXPECT_EQ(field.text, "Nguyễn");
    field.SetText("Hue");
    Input::Type("\u0302");  // some keyboards send the accent after the letter
    Frame();
    EXPECT_EQ(field.text, "Huê");
    // Three separate parts of a Korean syllable become one character.
    field.SetText("\u1100\u1175\u11B7");
    EXPECT_EQ(field.text, "김");

    // There is no single character for x with this accent, so the accent stays separate until the
    // x before it is removed. The caret then has to move behind the new ê, or the "!" would end up
    // before the accent.
    field.SetText("Huex\u0302");
    Input::Press("Left");
    Input::Press("Backspace");  // now the accent follows the e
    Input::Type("!");
    Frame();
    EXPECT_EQ(field.text, "Huê!");

    // The same field can expect a name first, and then a phone number.
    field.text = "Hue\u0302 Hue\u0302";
    // The text now has 9 characters, more than the limit, and letters that don't belong in a phone
    // number. It may therefore shrink while the caret stands at its end. Only the log is checked
    // here.
    field.keyboard = KeyboardType::Phone;
    Input::Press("End");
    Input::Type("a");
    Frame();
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
}

TEST_F(WidgetTest, InputFieldSelectsCopiesAndPastes) {
    InputField& field = AddWidget<InputField>({0, 0, 400, 50});
    field.label = &Add<Text>(field.Object(), {0, 0, 400, 50});
    // Presses a key while another is held. The held key is released again in the same call, or it
    // would also change the meaning of the keys that follow.
    const auto with = [](std::string held, std::string_view key) {
        WindowEvents().Call({WindowEvent::Kind::KeyDown, false, 0, {}, held});
        Input::Press(key);
        WindowEvents().Call({WindowEvent::Kind::KeyUp, false, 0, {}, held});
        Frame();
    };
    Tap({50, 20});
    Input::Type("羽毛球");
    with("Left Shift", "Left");
    with("Left Ctrl", "C");
    EXPECT_EQ(Application::Clipboard(), "球");
    // The selection still starts at the end of the text, so it grows from the last character to
    // all three.
    with("Right Shift", "Home");
    with("Left Ctrl", "V");  // pastes 球 over the selected text
    EXPECT_EQ(field.text, "球");
    // Adds a second 球 at the caret. Cutting then moves both to the clipboard, and the next paste
    // brings both back.
    with("Left Ctrl", "V");
    with("Left Ctrl", "A");
    with("Left Ctrl", "X");
    EXPECT_EQ(field.text, "");
    with("Left Ctrl", "V");
    EXPECT_EQ(field.text, "球球");
    EXPECT_EQ(Application::Clipboard(), "球球");

    // Selects the first character by dragging over it.
    field.label->alignment = TextAlignment::MiddleLeft;
    Input::Down({1, 20});
    Frame();
    // A character is about 28 units wide, so 20 is past its middle and the selection ends behind
    // it.
    Input::Move({20, 20});
    Frame();
    Input::Up({20, 20});
    Frame();
    Input::Type("a");
    Frame();
    EXPECT_EQ(field.text, "a球");

    EXPECT_EQ(Application::SetClipboard(""), "");
    with("Left Ctrl", "A");
    with("Left Ctrl", "V");  // there is nothing to paste
    EXPECT_EQ(field.text, "a球");

    EXPECT_EQ(Application::SetClipboard("球球"), "");
    field.contentType = ContentType::Password;
    with("Left Ctrl", "A");
    with("Left Ctrl", "C");
    // The field holds "a球", so the clipboard would differ if the password had been copied.
    EXPECT_EQ(Application::Clipboard(), "球球");
}

// A pressed button is drawn smaller, but still reacts to touches in its whole original area.
TEST_F(WidgetTest, PressedButtonShrinksOrSinks) {
    // Returns the color of a pixel without its alpha. `y` counts from the bottom as on the canvas,
    // but the rows of the image start at the top. Red is in the lowest byte, so 0x0000FF is red.
    const auto at = [](int x, int y) {
        const Texture& frame = Screen::Draw();
        return frame.pixels[(frame.height - 1 - y) * frame.width + x] & 0xFFFFFF;
    };
    Button& button = Add<Button>(canvas, {100, 100, 100, 100});
    Image& face = button.Object().AddComponent<Image>();
    // A red mark at the upper edge of the button. It must move together with the pressed button.
    Image& sign = Add<Image>(button.Object(), {40, 90, 10, 10});
    // With the same color in both states, only the movement of the button changes the pixels.
    face.color = button.pressedColor = {1, 1, 1};
    sign.color = {1, 0, 0};
    Frame();
    // The mark covers 140 to 150 across and 190 to 200 upwards on the screen.
    EXPECT_EQ(at(145, 198), 0x0000FFu);
    Input::Down({101, 101});
    Frame();
    button.pressedScale = 0.9f;
    Run(0.1);
    // Shrunk to 0.9 around its center at 150, the button reaches from 105 to 195. So 102 is
    // outside and 107 inside. The mark now ends at 195, which leaves 198 empty and 193 red.
    EXPECT_EQ(at(102, 150), 0u);
    EXPECT_EQ(at(107, 150), 0xFFFFFFu);
    EXPECT_EQ(at(145, 198), 0u);
    EXPECT_EQ(at(145, 193), 0x0000FFu);

    button.pressedScale = 1;
    face.lip = {0, 1, 0};
    Frame();
    EXPECT_EQ(at(145, 197), 0u) << "it sinks by five";
    EXPECT_EQ(at(145, 193), 0x0000FFu);
    // The lower edge of the button has sunk from 100 to 95, and the green lip still shows below
    // it.
    EXPECT_EQ(at(145, 94), 0x00FF00u) << "the lip stays";
    int clicks = 0;
    button.onClick.Add(button.GetLife(), [&] { ++clicks; });
    Input::Up({101, 101});
    Run(0.2);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(at(145, 198), 0x0000FFu);
}

TEST_F(WidgetTest, InputMethodFollowsTheCaret) {
    InputField& field = AddWidget<InputField>({100, 300, 200, 50});
    field.label = &Add<Text>(field.Object(), {0, 0, 200, 50});
    Tap({150, 320});
    Frame();
    const Rect empty = Screen::CaretArea();
    EXPECT_GE(empty.y, 300);
    EXPECT_LE(empty.Top(), 350);
    Input::Type("羽毛球");
    Frame();
    const Rect typed = Screen::CaretArea();
    EXPECT_GT(typed.x, empty.x + 20);
    // Moves the field without any input, so the caret area has to be updated by the frame alone:
    // 700 - 300 = 400 units higher.
    Rectangle::Of(field.Object())->anchoredPosition.y = 700;  // as while a window slides in
    Frame();
    EXPECT_EQ(Screen::CaretArea().y, typed.y + 400);
    EXPECT_EQ(Screen::CaretArea().x, typed.x);
}

TEST_F(WidgetTest, SeveralLinesScrollToTheCaret) {
    InputField& field = AddWidget<InputField>({0, 100, 400, 100});
    field.multiLine = true;
    field.label = &Add<Text>(field.Object(), {0, 0, 400, 100});
    field.label->alignment = TextAlignment::UpperLeft;
    Tap({50, 150});
    Frame();
    const Rect firstLine = Screen::CaretArea();
    Input::Type("1\n2\n3\n4\n5\n6\n7\n8\n9");
    Frame();
    const Rect lastLine = Screen::CaretArea();
    // The field ends at 100, and the small tolerance is for rounding. Nine lines need more than
    // its height, so the text must have scrolled to keep the caret inside.
    EXPECT_GE(lastLine.y, 99.9f);
    EXPECT_LT(lastLine.y, firstLine.y);

    // While the line stays visible, the text does not move under the pointer.
    Run(1);  // otherwise, this would be a double click
    // This point is in the line directly above the last one. If the text had scrolled as well, the
    // caret would not be exactly one line higher.
    Tap({200, lastLine.Top() + 10});
    Frame();
    EXPECT_NEAR(Screen::CaretArea().y, lastLine.Top(), 0.1f);
    Input::Press("Home");
    Frame();
    // Home goes to the start of the whole text, not of the line, and scrolls back to the top.
    EXPECT_EQ(Screen::CaretArea(), firstLine);

    // After the field has lost the focus, it shows the first line again, and a tap chooses it.
    Input::Press("End");
    Tap({600, 700});
    Run(1);
    Tap({50, firstLine.y + 10});
    Frame();
    EXPECT_EQ(Screen::CaretArea().y, firstLine.y);

    // A tap below the last line continues the text, without the focus and with it.
    field.SetText("a");
    Tap({600, 700});
    for (const char* typed : {"b", "c"}) {
        Run(1);
        // The point is below the only line and at its left edge. The caret still has to go to the
        // end, or the letters would be inserted before the "a". The field has no focus in the
        // first round and keeps it for the second.
        Tap({1, 105});
        Input::Type(typed);
        Frame();
    }
    EXPECT_EQ(field.text, "abc");
}

TEST_F(WidgetTest, HiddenInputFieldLosesFocus) {
    InputField& field = AddWidget<InputField>({0, 0, 200, 50});
    Tap({50, 20});
    EXPECT_TRUE(field.IsFocused());
    field.Object().SetActive(false);
    // The tap passes while the field is hidden, and showing the field again must not bring the
    // focus back.
    Tap({500, 500});
    field.Object().SetActive(true);
    EXPECT_FALSE(field.IsFocused());
}

TEST_F(WidgetTest, InputFieldMasksPasswordsAndFiltersCharacters) {
    InputField& field = AddWidget<InputField>({0, 0, 200, 50});
    field.label = &Add<Text>(field.Object(), {0, 0, 200, 50});
    field.contentType = ContentType::Password;
    field.keyboard = KeyboardType::Number;
    // The number keyboard also filters text that is set by code: the letter and the line break are
    // dropped, and each remaining digit is shown as a dot.
    field.SetText("1a2\n3");
    Frame();
    EXPECT_EQ(field.text, "123");
    EXPECT_EQ(field.label->text, "•••");
    field.keyboard = KeyboardType::Default;
    // 0xFF never occurs in UTF-8, and the last two bytes begin a character of three bytes that
    // isn't complete.
    field.SetText("a\xFF\xE7\xBE");  // some programs copy invalid UTF-8
    EXPECT_EQ(field.text, "a");
}

TEST_F(WidgetTest, InputFieldKeepsTheEndOfATooLongPhoneNumber) {
    InputField& field = AddWidget<InputField>({0, 0, 200, 50});
    field.characterLimit = 11;
    field.keyboard = KeyboardType::Phone;
    // Spaces, hyphens and the plus sign are removed before the limit applies. "+86 138-1234-5678"
    // leaves 13 digits, of which the last 11 are kept, so the country code is lost and not the end
    // of the number.
    for (const char* pasted :
         {"138 1234 5678", "+86 138-1234-5678", "0086 13812345678", "8613812345678"}) {
        field.SetText(pasted);
        EXPECT_EQ(field.text, "13812345678") << pasted;
    }
    Tap({50, 20});
    // Typing into a full number changes nothing, unlike pasting, which keeps the end.
    Input::Type("9");
    Frame();
    EXPECT_EQ(field.text, "13812345678");
}

TEST_F(WidgetTest, NextDigitReplacesACompleteCode) {
    InputField& field = AddWidget<InputField>({0, 0, 200, 50});
    field.characterLimit = 4;
    field.keyboard = KeyboardType::Number;
    const auto typeAfterTap = [&](std::string_view digits) {
        // Takes the focus away first, so that the next tap starts a new input.
        Tap({500, 500});
        Run(1);  // or the next tap would count as a double click
        Tap({50, 20});
        Input::Type(digits);
        Frame();
        return field.text;
    };
    EXPECT_EQ(typeAfterTap("123"), "123");
    EXPECT_EQ(typeAfterTap("4"), "1234");
    // "4" was added because "123" was still one short of the limit. "1234" is complete, so the
    // first digit after a new tap starts over.
    EXPECT_EQ(typeAfterTap("5"), "5");
}

// A view of 200 x 200 with content 1000 high, fixed to its upper left corner. At offset 0 the top
// is visible, and a larger y moves the content up, by at most 1000 - 200 = 800.
class ScrollTest : public WidgetTest {
  protected:
    ScrollTest() {
        scroll.content = &content;
        content.anchorMin = {0, 1};
        content.anchorMax = {0, 1};
        content.pivot = {0, 1};
        content.anchoredPosition = {};
        content.sizeDelta = {200, 1000};
    }

    ScrollView& scroll = AddWidget<ScrollView>({0, 0, 200, 200});
    // Has to be declared after `scroll`, because it is created as a child of it. Both exist before
    // the body of the constructor connects them.
    Rectangle& content = Add<Rectangle>(scroll.Object(), {});
};

TEST_F(ScrollTest, ConvertsBetweenPositionAndContentOffset) {
    EXPECT_EQ(scroll.VerticalPosition(), 1);
    // Position 1 is the top and 0 the bottom, so the offset is (1 - position) * 800: 800 for 0,
    // and 200 for 0.75.
    scroll.SetVerticalPosition(0);
    EXPECT_EQ(content.anchoredPosition, Vector2(0, 800));
    scroll.SetVerticalPosition(0.75f);
    EXPECT_EQ(content.anchoredPosition, Vector2(0, 200));
    content.sizeDelta.y = 100;  // shorter than the view, so it can't scroll
    EXPECT_EQ(scroll.VerticalPosition(), 1);
}

TEST_F(ScrollTest, FollowsThePointerWithInertia) {
    Drag({100, 50}, {120, 150});
    const float released = content.anchoredPosition.y;
    // The pointer has moved by 100. The content moves less, because it only follows after the drag
    // has been detected.
    EXPECT_NEAR(released, 80, 25);
    // The pointer also moved 20 to the side, but the content is only as wide as the view.
    EXPECT_EQ(content.anchoredPosition.x, 0);
    Run(0.2);
    EXPECT_GT(content.anchoredPosition.y, released + 10);
    Input::Down({100, 100});  // a touch stops the moving content
    Frame();
    const float stopped = content.anchoredPosition.y;
    Run(0.1);
    EXPECT_EQ(content.anchoredPosition.y, stopped);
}

TEST_F(ScrollTest, PressThatStopsAMovingListClicksNothing) {
    Button& button = Add<Button>(content.Object(), {0, 0, 200, 1000});
    button.Object().AddComponent<Image>();
    int clicks = 0;
    button.onClick.Add(button.GetLife(), [&] { ++clicks; });
    // Returns only the clicks of this tap, since the count starts at 0 each time.
    const auto clicksOfTap = [&] {
        clicks = 0;
        Tap({100, 100});
        return clicks;
    };
    EXPECT_EQ(clicksOfTap(), 1);
    Drag({100, 50}, {120, 150});
    Run(0.2);
    EXPECT_EQ(clicksOfTap(), 0) << "the content was still gliding";
    EXPECT_EQ(clicksOfTap(), 1);
    scroll.SetVerticalPosition(1);
    // At the top already, the content is pulled down past its end and is still returning when the
    // next tap comes.
    Drag({100, 150}, {100, 30});
    EXPECT_EQ(clicksOfTap(), 0) << "the content was springing back from beyond its end";
    Run(1);
    EXPECT_EQ(clicksOfTap(), 1);
}

TEST_F(ScrollTest, SpringsBackFromBeyondItsEnds) {
    Input::Down({100, 150});
    // The short first move starts the drag, and the second one pulls the content by up to 100 past
    // its upper end.
    Input::Move({100, 130});
    Input::Move({100, 30});
    Frame();
    EXPECT_LT(content.anchoredPosition.y, -20);
    // Beyond its end, the content moves less than the pointer.
    EXPECT_GT(content.anchoredPosition.y, -100);
    Input::Up({100, 30});
    Run(1);
    EXPECT_NEAR(content.anchoredPosition.y, 0, 0.2f);
    scroll.movement = ScrollMovement::Clamped;
    // Checked right after the drag, without the second that the springing back was given above.
    Drag({100, 150}, {100, 30});
    EXPECT_NEAR(content.anchoredPosition.y, 0, 0.2f);
}

TEST_F(WidgetTest, DropDownSelectsFromItsList) {
    DropDown& choice = AddWidget<DropDown>({100, 500, 200, 50});
    choice.options = {"a", "b", "c"};
    int received = -1;
    choice.onChanged.Add(choice.GetLife(), [&](int value) { received = value; });
    Tap({150, 520});
    EXPECT_TRUE(choice.IsOpen());
    Tap({600, 1000});
    EXPECT_FALSE(choice.IsOpen());
    Tap({150, 520});
    // The list starts 6 below the lower edge at 500 and has rows of 50. Two and a half rows down
    // is the middle of the third one, which has the index 2.
    Tap({150, 500 - 6 - 2.5f * 50});
    EXPECT_FALSE(choice.IsOpen());
    EXPECT_EQ(received, 2);
}

// Records the calls it receives by name. Its methods have to be listed in `BOOST_DESCRIBE_CLASS`
// so that they can be found that way.
class Door : public Component {
  public:
    std::string received;
    void Open() { received += "open "; }
    void SetWidth(float width) { received += fmt::format("{} ", width); }
    BOOST_DESCRIBE_CLASS(Door, (Component), (Open, SetWidth), (), ())
};
COMPONENT(Door);

TEST_F(WidgetTest, BoundCallsPassTheValueOrTheirArgument) {
    Door& door = canvas.AddComponent<Door>();
    Slider& slider = AddWidget<Slider>({0, 0, 100, 20});
    // The calls name the object, and the method is found on its component. They run in the order
    // of the list: the first has no argument of its own and gets the slider's value, the second
    // gets its fixed 7, and `Open` takes none.
    slider.calls = {{&canvas, "SetWidth", {}}, {&canvas, "SetWidth", 7.0}, {&canvas, "Open", {}}};
    slider.SetValue(0.5f);
    EXPECT_EQ(door.received, "0.5 7 open ");
}

}  // namespace
}  // namespace engine
