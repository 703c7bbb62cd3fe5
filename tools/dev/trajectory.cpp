// Shows and tunes the trajectories of shots, from the side and from above.
#include <fmt/format.h>

#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>

#include "command.h"
#include "engine/draw/pen.h"
#include "engine/draw/picture.h"
#include "engine/draw/raster.h"
#include "options.h"
#include "trajectory/trail_point_editor.h"

using engine::Color;
using engine::Vector2;
using engine::Vector3;

namespace {

const char* TrajectoryUsage =
    R"(./dev trajectory SHOT [OUT.png] [OPTIONS]: prints how a shot flies, draws it, and edits its tuning
  SHOT                Drop_Far, Drop_Near, Stand_Smash, Fly_Smash or Serve
  --row N             the row of the court where it starts; 0 is the farthest from the net (0)
  --swipe CLASS       how long the swipe takes: Short, Middle or Long (Middle)
  --set NAME=NUMBER   changes a parameter; can be repeated
  --save              saves the changed parameters
  --reach ROW         prints the speeds at which good shots land in this row beyond the net
  --shift WHICH       changes a limit in all rows at once: max, min, good-max, bad-min...
  --angle-by N, --speed-by N
                      by how much --shift changes the angle and the speed
  --content FOLDER    the folder with the tuning (content)
)";

// Sizes and positions in the drawing, in pixels. It shows the court from above, and over it the
// trajectories from the side.
constexpr int Width = 1020, Height = 1080, Scale = 70, Middle = 215, Ground = 450;

// Sets a parameter from "NAME=NUMBER". Returns false if the text is invalid or the name unknown.
bool Set(TrailParams& params, const std::string& text) {
    // Splits at the first equals sign: "minAngle=20" gives the name minAngle and the number 20.
    // The number is read before the name is looked up, so an invalid one changes nothing.
    const std::size_t end = text.find('=');
    float number = 0;
    if (end == std::string::npos || !dev::ReadNumber(text.substr(end + 1), number)) return false;
    bool isKnown = false;
    using Fields = boost::describe::describe_members<TrailParams, boost::describe::mod_public>;
    // Visits the public fields of TrailParams by their described names, so a field must be
    // described there to be found. The names must match exactly, including case.
    boost::mp11::mp_for_each<Fields>([&](auto field) {
        if (text.substr(0, end) != field.name) return;
        params.*field.pointer = number;
        isKnown = true;
    });
    return isKnown;
}

// Prints the fields under the same names that --set accepts.
void PrintParams(const TrailParams& params) {
    using Fields = boost::describe::describe_members<TrailParams, boost::describe::mod_public>;
    boost::mp11::mp_for_each<Fields>(
        [&](auto field) { fmt::print("{} = {:g}\n", field.name, params.*field.pointer); });
}

// Collects the lines of both views in one batch, which becomes a picture only in Save(). The
// constructor puts the court in first, so that the trajectories added later lie over it. In both
// views the z axis runs from left to right, with the net in the middle.
class Sheet {
  public:
    explicit Sheet(const TrailPointEditor& editor) {
        const float half = static_cast<float>(editor.Court().venueBounds.Extents().z);
        const float side = static_cast<float>(editor.Court().venueBounds.Extents().x);
        // Divides each half of the court evenly. With a half of 6 metres and 3 rows, the lines are
        // 0, 2, 4 and 6 metres from the net. This index counts from the net, unlike --row, which
        // counts from the far end.
        for (int row = 0; row <= editor.TotalRows(); ++row)
            for (const float end : {-1.0f, 1.0f}) {
                const float z =
                    end * half * static_cast<float>(row) / static_cast<float>(editor.TotalRows());
                Line({{-side, 0, z}, {side, 0, z}}, Lines, 1, true);
            }
        for (const float x : {-side, side}) Line({{x, 0, -half}, {x, 0, half}}, Lines, 2, true);
        // Drawn after the lines of the rows, because the first of them lies at the same place and
        // would cover the net.
        Line({{-side, 0, 0}, {side, 0, 0}}, Net, 3, true);
        // This is the ground in the view from the side.
        Line({{0, 0, -half}, {0, 0, half}}, Lines, 3, false);
        // The boxes that describe the net store its height in z, not in y.
        Line({{}, {0, static_cast<float>(editor.Court().upperPartNetBounds.Max().z), 0}}, Net, 4,
             false);
    }

    // Draws the same points in both views. Shots that don't get over the net are black.
    void Add(const TrailPointEditor::Trail& trail) {
        const Color color = trail.isOverNet ? Color() : Color{0, 0, 0};
        Line(trail.points, color, 2.5f, false);
        Line(trail.points, color, 2.5f, true);
    }

    // Returns an error message, empty on success.
    std::string Save(const std::string& file) const {
        engine::Texture picture(Width, Height);
        engine::Raster raster(picture);
        raster.Clear({0.23f, 0.55f, 0.51f});
        raster.Draw(batch_);
        return engine::SavePicture(picture, file) ? "" : file + ": cannot be written";
    }

  private:
    static constexpr Color Lines{0.62f, 0.8f, 0.77f}, Net{0.95f, 0.34f, 0.24f};

    // Converts metres to pixels, with y counted upwards. The point x = 1, y = 1.5, z = 2 is drawn
    // at (650, 145) from above and at (650, 555) from the side.
    void Line(const std::vector<Vector3>& points, Color color, float width, bool isFromAbove) {
        std::vector<engine::StrokePoint> line;
        for (const Vector3 point : points)
            line.push_back(
                {Vector2{Width / 2.0f + point.z * Scale,
                         isFromAbove ? Middle - point.x * Scale : Ground + point.y * Scale},
                 width, color});
        engine::StrokeLine(batch_, line);
    }

    engine::Batch batch_;
};

// What --shift, --angle-by and --speed-by say. An empty limit means that nothing is shifted.
struct Shift {
    std::string limit;
    double angle = 0, speed = 0;
};

// Changes a limit in the stored tuning, not in editor.params. Returns an error message, empty on
// success.
std::string Adjust(TrailPointEditor& editor, const Shift& shift) {
    const bool isMaximum = shift.limit.ends_with("max");
    // Cuts off "max" or "min": "good-max" leaves "good-", and "max" leaves nothing. For a text of
    // fewer than three characters the subtraction wraps around, substr() returns the entire text,
    // and the check below rejects it.
    const std::string kind = shift.limit.substr(0, shift.limit.size() - 3);
    if ((!isMaximum && !shift.limit.ends_with("min")) ||
        (kind != "" && kind != "good-" && kind != "bad-"))
        return "--shift takes max, min, good-max, good-min, bad-max or bad-min";
    const auto angle = static_cast<float>(shift.angle), speed = static_cast<float>(shift.speed);
    // These are factors of 1 or 0. With "good-max" and an angle of 2, the good shots get 2 and the
    // bad ones 0; plain "max" gives 2 to both.
    const float good = kind != "bad-", bad = kind != "good-";
    return editor.AdjustConfigBySwipeTime(
        {isMaximum, angle * good, speed * good, angle * bad, speed * bad});
}

struct TrajectoryOptions {
    std::string picture;               // empty: draws nothing
    std::vector<std::string> numbers;  // such as "minAngle=20"
    Shift shift;
    std::optional<int> reach;
    bool isSaved = false;
};

// Returns an error message, empty on success.
std::string Read(const std::vector<std::string>& arguments, TrailPointEditor& editor,
                 TrajectoryOptions& options) {
    // The position in the list becomes the enum value, so Middle is 2. The list must keep the
    // order of SwipeTimeType. An unknown name returns false, which makes the options invalid.
    const auto takeSwipe = [&](const std::string& name) {
        constexpr std::string_view Classes[] = {"Random", "Short", "Middle", "Long"};
        const auto found = std::ranges::find(Classes, name);
        editor.swipeTimeType = static_cast<SwipeTimeType>(found - Classes);
        return found != std::end(Classes);
    };
    // Setting the parameter here only tests the text, so that a wrong name is reported together
    // with the usage. The text is kept because Edit() must apply it again after it has read the
    // tuning.
    const auto takeNumber = [&](const std::string& text) {
        options.numbers.push_back(text);
        return Set(editor.params, text);
    };
    // emplace() creates the number and returns a reference to it, which ReadNumber() fills. From
    // then on the option counts as given.
    const auto takeReach = [&](const std::string& row) {
        return dev::ReadNumber(row, options.reach.emplace());
    };
    std::vector<std::string> words;
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--row", &editor.currentRow},
                                                {"--swipe", takeSwipe},
                                                {"--set", takeNumber},
                                                {"--save", &options.isSaved},
                                                {"--reach", takeReach},
                                                {"--shift", &options.shift.limit},
                                                {"--angle-by", &options.shift.angle},
                                                {"--speed-by", &options.shift.speed},
                                                {"--content", &editor.folder}},
                                               &words);
    if (!error.empty()) return error;
    if (words.empty() || words.size() > 2) return "expected a shot, and at most one file name";
    // The shot must be spelled exactly like the enumerator, such as Drop_Far.
    if (!boost::describe::enum_from_string(words[0].c_str(), editor.shotType))
        return "there is no shot " + words[0];
    if (words.size() == 2) options.picture = words[1];
    return "";
}

// Reads the tuning, and changes it as the options say. Returns an error message, empty on success.
std::string Edit(TrailPointEditor& editor, const TrajectoryOptions& options) {
    // The order matters: read the tuning, shift its limits, then apply single parameters, and save
    // last. Each step that can fail is skipped after an earlier error.
    std::string error = editor.ReadParamsFromConfig();
    if (error.empty() && options.reach) error = editor.CheckRow(*options.reach);
    if (error.empty() && !options.shift.limit.empty()) {
        error = Adjust(editor, options.shift);  // saves the tuning
        // The shift changed the stored tuning, so the parameters are read again to match it.
        if (error.empty()) error = editor.ReadParamsFromConfig();
    }
    // Applied after the shift, so that --set wins over it. The results are not checked, because
    // Read() has already rejected invalid texts.
    for (const std::string& number : options.numbers) Set(editor.params, number);
    // Without --save, the parameters set above only affect the output of this run.
    if (error.empty() && options.isSaved) error = editor.WriteParamsToConfig();
    return error;
}

// Mistakes in the arguments print the usage, while errors in the tuning print only their message.
// Nothing is drawn or listed unless both steps succeed.
int Trajectory(const std::vector<std::string>& arguments) {
    TrailPointEditor editor;
    TrajectoryOptions options;
    std::string error = Read(arguments, editor, options);
    if (!error.empty()) return dev::PrintUsage(error, TrajectoryUsage);
    error = Edit(editor, options);
    if (!error.empty()) {
        fmt::print(stderr, "{}\n", error);
        return 1;
    }

    PrintParams(editor.params);
    Sheet sheet(editor);
    fmt::print("\n{:20} {:>6} {:>6} {:>9} {:>7}  row\n", "", "angle", "speed", "direction",
               "metres");
    for (const TrailPointEditor::Trail& trail : editor.DisplayTrail()) {
        sheet.Add(trail);
        // The last point is where the trajectory ends, so its z is the distance from the net in
        // metres. This needs at least one point.
        fmt::print("{:20} {:6.1f} {:6.1f} {:9.1f} {:7.2f}  {}\n", trail.name, trail.angle,
                   trail.speed, trail.direction, trail.points.back().z,
                   trail.isOverNet ? std::to_string(trail.landingRow) : "in the net");
    }
    // Gives the speed for both ends of the range of angles, with the parameters as they are after
    // all changes.
    if (options.reach)
        for (const float angle : {editor.params.minAngle, editor.params.maxAngle})
            fmt::print("row {} is reached at {:.1f} degrees with a speed of {:.2f}\n",
                       *options.reach, angle,
                       editor.CalculateSpeedForTargetRow(angle, *options.reach));
    // A shift is saved by Adjust() even without --save, so it also needs this reminder.
    if (options.isSaved || !options.shift.limit.empty())
        fmt::print("Saved. Run ./dev speeds to update the opponents' speed tables.\n");
    // If the picture can't be written, the command fails, but tuning that was saved before stays
    // saved.
    if (!options.picture.empty()) error = sheet.Save(options.picture);
    if (!error.empty()) fmt::print(stderr, "{}\n", error);
    return error.empty() ? 0 : 1;
}
DEV_COMMAND("trajectory", "SHOT [OUT.png] [OPTIONS]: shows how a shot flies, and edits its tuning",
            Trajectory);

}  // namespace
