/*
 * Checks templates from their text to the live objects made from them, including clips, bound
 * nodes and included pieces. A test gives Read a text, a file name and an asset source, then
 * inspects either the error or the objects that Instantiate or Open creates. Sample makes the
 * result visible, since its described fields cover text, colours, vectors, assets, references and
 * lists. Pictures and Pieces answer the lookups for assets and included templates.
 */
#include "engine/scene/template.h"

#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/ui/rectangle.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class Picture : public Asset {};

// Described like the fields of a component, so that a template can fill a list of structs and
// resolve the references inside them.
struct Row {
    std::string name;
    Ref<SceneObject> node;
};
BOOST_DESCRIBE_STRUCT(Row, (), (name, node))

class Sample : public Component {
  public:
    // Keeps text as it is at this moment, which lets a test prove that the fields are filled
    // before OnCreated runs.
    void OnCreated() override { createdWith = text; }

    std::string text, createdWith;
    Color color;
    Vector2 size;
    AssetRef<Picture> picture;
    Ref<SceneObject> node;
    Ref<Sample> other;
    std::vector<Row> rows;

    BOOST_DESCRIBE_CLASS(Sample, (Component), (text, color, size, picture, node, other, rows), (),
                         ())
};
COMPONENT(Sample);

class Pictures : public AssetSource {
  public:
    // Ignores the requested type and knows a single path, so every other path counts as a missing
    // asset.
    AssetRef<Asset> Find(std::string_view path, const std::type_info&) override {
        return path == "a.png" ? picture : nullptr;
    }
    AssetRef<Picture> picture = std::make_shared<Picture>();
};

class TemplateTest : public EngineTest {
  protected:
    Pictures pictures;
};

TEST_F(TemplateTest, CopiesTheTreeWithItsFieldsAndReferences) {
    // Paths after @ start at the root of the template, and a lone @ is the root itself. The type
    // of the field decides what is stored: @Panel gives the object for node in a row, but the
    // Sample on that object for other.
    const auto view = ViewTemplate::Read(R"(/Root
  Sample text=你好 color=#FF000080 size=[1, 2]
    picture = a.png
    node = @Panel/Title
    other = @Panel
    rows = [{name: x, node: @}, {node: @Panel}]
  /Panel position=[1, 2, 3] active=false
    Sample picture=missing.png
    /Title
)",
                                         "view", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& first = (*view)->Instantiate();
    // The second copy lies below the first, which has the same node names. References that led
    // into the first copy would fail the comparisons below.
    SceneObject& second = (*view)->Instantiate(&first);
    EXPECT_EQ(second.Name(), "Root(Clone)");
    const Sample& sample = *second.Get<Sample>();
    EXPECT_EQ(sample.createdWith, "你好");
    // The last two digits of #FF000080 are the alpha: 0x80 is 128 of 255.
    EXPECT_EQ(sample.color.a, 128 / 255.0f);
    EXPECT_EQ(sample.size, (Vector2{1, 2}));
    EXPECT_EQ(sample.picture, pictures.picture);
    EXPECT_EQ(sample.node.Get(), second.Find("Panel/Title"));
    EXPECT_EQ(sample.other.Get(), second.Find("Panel")->Get<Sample>());
    EXPECT_EQ(sample.rows[0].node.Get(), &second);
    EXPECT_EQ(sample.rows[1].node.Get(), second.Find("Panel"));
    EXPECT_FALSE(second.Find("Panel")->ActiveSelf());
    EXPECT_EQ(second.Find("Panel")->Transform().LocalPosition(), Vector3(1, 2, 3));
    // If an image is missing, an empty image with the same name replaces it.
    EXPECT_EQ(sample.other->picture->name, "missing.png");
}

TEST_F(TemplateTest, CopiesAnObjectOfAScene) {
    const auto view = ViewTemplate::Read(
        "/List\n  /Row active=false\n    Sample node=@Row/Name\n"
        "    /Name\n",
        "view", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& list = (*view)->Instantiate();
    SceneObject& row = *list.Find("Row");
    // Changes the live object, so the copy can have this text only if it is made from the object's
    // current state and not from the template.
    row.Get<Sample>()->text = "later";
    SceneObject& copy = Instantiate(row, &list);
    EXPECT_EQ(copy.Name(), "Row(Clone)");
    EXPECT_FALSE(copy.ActiveSelf());
    EXPECT_EQ(copy.Get<Sample>()->text, "later");
    // The reference must lead to the copy's own Name, not to that of the original row.
    EXPECT_EQ(copy.Get<Sample>()->node.Get(), copy.Find("Name"));
}

TEST_F(TemplateTest, ErrorsNameTheFileLineAndField) {
    const std::pair<const char*, const char*> cases[] = {
        {"/A\n  Smaple\n", "f:2: there is no component Smaple"},
        {"/A\n  Sample\n    size = [1, a]\n",
         "f:3: Sample.size[1]: expected a number, found a string"},
        {"/A\n  Sample hue=1\n",
         "f:2: Sample has no field hue; its fields are text, color, size, picture, node, other, "
         "rows"},
        {"/A\n  Sample rows=[{node: @B}]\n", "f:2: Sample.rows[0].node: there is no node @B"},
        {"/A\n  Sample other=@B\n  /B\n", "f:2: Sample.other=@B: there is no Sample on B"},
        {"/A\n  Sample color=red\n",
         "f:2: Sample.color=red: expected a colour: #RRGGBB, #RRGGBBAA or a defined name, found a "
         "string"},
        {"/A activ=false\n", "f:1: "},
        {"/A width=10 pivot=[left, 0]\n", "f:1: pivot: expected [x, y]"},
        {"clap A\n/A\n", "f:1: there is no part type \"clap\""},
        {"/A\n/B\n", "f: expected one root, found 2"},
    };
    for (const auto& [text, expected] : cases) {
        const auto view = ViewTemplate::Read(text, "f", pictures);
        EXPECT_TRUE(view.error.starts_with(expected)) << view.error << "\n" << expected;
    }
}

TEST_F(TemplateTest, ReadsAndPlaysItsClips) {
    const auto view = ViewTemplate::Read(R"(clip Show
  position = {0: [0, 0, 0], 1: [0, 6, 0]}
/Panel
  AnimationPlayer clip=Show
)",
                                         "view", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& panel = (*view)->Instantiate();
    // Halfway through the clip, only some movement is expected, so the test does not depend on the
    // curve between the keys. After 0.5 + 0.6 = 1.1 seconds the last key at 1 has passed, and y
    // must stay at 6.
    Run(0.5);
    EXPECT_GT(panel.Transform().LocalPosition().y, 0);
    Run(0.6);
    EXPECT_NEAR(panel.Transform().LocalPosition().y, 6, 1e-3);
}

TEST_F(TemplateTest, SceneTemplateCreatesAllItsRoots) {
    const auto court = SceneTemplate::Read("/Court\n/Light\n", "court.scene", pictures);
    ASSERT_TRUE(court) << court.error;
    Scene& scene = (*court)->Open("Court1");
    EXPECT_EQ(scene.Roots().size(), 2u);
    EXPECT_EQ(Scene::Find("Court1"), &scene);
    (*court)->Unload();
    // An unloaded template must refuse to open, and the failed call must not leave a scene
    // registered under the new name.
    EXPECT_THROW((*court)->Open("Court2"), std::logic_error);
    EXPECT_EQ(Scene::Find("Court2"), nullptr);
}

// The macro arguments are also the names of the nodes to find. head and foot become the Sample on
// their node, mark the node itself, and rows the Samples on the children of the node rows in tree
// order, so rows[1] is the one on b.
class Title : public BoundComponent {
  public:
    NODES(Sample, head, foot);
    NODES(SceneObject, mark);
    NODE_LIST(Sample, rows);
};
COMPONENT(Title);

TEST_F(TemplateTest, BindsNodesByName) {
    const std::string text = R"(/Root
  Title
  /head
    Sample text=head
  /deeper
    /foot
      Sample text=foot
    /mark
  /rows
    /a
      Sample text=a
    /b
      Sample text=b
)";
    const auto view = ViewTemplate::Read(text, "f", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& root = (*view)->Instantiate();
    Title& title = *root.Get<Title>();
    EXPECT_EQ(title.head->text + title.foot->text, "headfoot");
    EXPECT_EQ(title.rows[1].text, "b");
    EXPECT_EQ(title.FindNode("mark"), root.Find("deeper/mark"));
    EXPECT_EQ(title.FindNode("nose"), nullptr);
    // This also destroys foot, which lies below deeper. The binding must then be empty instead of
    // pointing to a destroyed component.
    root.Find("deeper")->Destroy();
    Run(0.1);
    EXPECT_FALSE(title.foot);

    // Loading fails if a node that the component needs is missing. The node may lie deeper in the
    // tree, inside nodes with any names.
    const std::pair<const char*, const char*> cases[] = {
        {"/deeper", "f:2: Title: there is no node deeper"},
        {"/foot", "there is no node foot"},
        {"/mark", "there is no node mark"},
    };
    for (const auto& [node, expected] : cases) {
        std::string broken = text;
        // Changes only the first occurrence, so the node gets another name but keeps its place and
        // its children.
        broken.replace(broken.find(node), std::strlen(node), "/other");
        const auto wrong = ViewTemplate::Read(broken, "f", pictures);
        if (std::string_view(node) == "/deeper")
            EXPECT_TRUE(wrong) << wrong.error;
        else
            EXPECT_THAT(wrong.error, testing::HasSubstr(expected));
    }
}

// Contains templates that other templates can include by path.
class Pieces : public AssetSource {
  public:
    // Drops the folder from the path. Without a slash, rfind gives npos, npos + 1 is 0, and the
    // whole path is kept. The text is read with this object as the source again, which lets Button
    // include Label.
    AssetRef<Asset> Find(std::string_view path, const std::type_info&) override {
        const auto text = texts.find(std::string(path.substr(path.rfind('/') + 1)));
        if (text == texts.end()) return nullptr;
        const auto piece = ViewTemplate::Read(text->second, text->first, *this);
        EXPECT_TRUE(piece) << piece.error;
        return *piece;
    }
    std::map<std::string, std::string> texts;
};

TEST_F(TemplateTest, ExpandsPiecesWithTheGivenArguments) {
    Pieces pieces;
    pieces.texts["Label.prefab"] = R"(given text=nothing color=null
/Label fill
  Sample text=$text color=$color
)";
    pieces.texts["Button.prefab"] = R"(given text=ok size=[1, 2] label=label
/Button width=150 height=76
  Sample size=$size text=face
  /$label left=20 right=20 top=0 bottom=0
    use Label text=$text color=#FF0000
)";
    // The piece names its child $label, so label=claim creates first/claim, while second gets the
    // default label. Fields written beside use win over the piece: size becomes [3, 4], but text
    // stays face. The node /claim is merged with the child of the same name from the piece.
    const auto view = ViewTemplate::Read(R"(/Root
  /first right=24
    use Button text=领取 label=claim
    Sample size=[3, 4]
    /claim left=60
      /own
  /second
    use Button
)",
                                         "f", pieces);
    ASSERT_TRUE(view) << view.error;
    SceneObject& root = (*view)->Instantiate();
    const Sample& face = *root.Find("first")->Get<Sample>();
    EXPECT_EQ(face.text, "face");
    EXPECT_EQ(face.size, (Vector2{3, 4}));
    EXPECT_EQ(root.Find("first/claim")->Get<Sample>()->text, "领取");
    EXPECT_EQ(root.Find("first/claim")->Get<Sample>()->color, (Color{1, 0, 0, 1}));
    EXPECT_NE(root.Find("first/claim/own"), nullptr);
    EXPECT_EQ(root.Find("second/label")->Get<Sample>()->text, "ok");
    const Rectangle& first = *Rectangle::Of(*root.Find("first"));
    // right=24 alone ties the rectangle to the right edge and centres it vertically. With the
    // piece's width of 150, its centre lies at -24 - 150 / 2 = -99.
    EXPECT_EQ(first.anchorMin, (Vector2{1, 0.5f}));
    EXPECT_EQ(first.sizeDelta, (Vector2{150, 76}));
    EXPECT_EQ(first.anchoredPosition, (Vector2{-99, 0}));
    const Rectangle& claim = *Rectangle::Of(*root.Find("first/claim"));
    // left=60 replaces the piece's left=20, while its right=20 remains and becomes an offset of
    // -20.
    EXPECT_EQ(claim.OffsetMin().x, 60);
    EXPECT_EQ(claim.OffsetMax().x, -20);

    // The brackets in $(look)Low show where the parameter name ends. A node whose if is null or
    // false is not created, so second has no words.
    pieces.texts["Sign.prefab"] = R"(given look=main words=null size=[1, 2]
/Sign fill
  Sample text=$(look)Low
  /words if=$words
    Sample text="$(words)!"
  /plain if=false
)";
    const auto signs = ViewTemplate::Read(R"(/Root
  /first
    use Sign look=gain words=3
  /second left=24
    use Sign
)",
                                          "f", pieces);
    ASSERT_TRUE(signs) << signs.error;
    const SceneObject& all = (*signs)->Instantiate();
    EXPECT_EQ(all.Find("first")->Get<Sample>()->text, "gainLow");
    EXPECT_EQ(all.Find("first/words")->Get<Sample>()->text, "3!");
    EXPECT_EQ(all.Find("first/plain"), nullptr);
    EXPECT_EQ(all.Find("second/words"), nullptr);
    EXPECT_EQ(Rectangle::Of(*all.Find("first"))->anchorMin, (Vector2{0, 0}));
    EXPECT_EQ(Rectangle::Of(*all.Find("second"))->OffsetMin(), (Vector2{24, 0}));

    // The line is that of the file which includes the piece, even if the bad value lands in a
    // field inside the piece, as with size=big.
    const std::pair<const char*, const char*> errors[] = {
        {"/A\n  use Knob\n", "f:2: there is no piece Knob"},
        {"/A\n  use Button colour=red\n",
         "f:2: the piece Button has no parameter colour; its parameters are text, size, label"},
        {"/A\n  use Button size=big\n", "f:2: Sample.size=big: "},
        {"/A left=1 right=2 width=3\n",
         "f:1: use at most two of left, right, width and x, and x only with width"},
    };
    for (const auto& [text, expected] : errors) {
        const auto wrong = ViewTemplate::Read(text, "f", pieces);
        EXPECT_TRUE(wrong.error.starts_with(expected)) << wrong.error << "\n" << expected;
    }
}

}  // namespace
