#include "engine/scene/template.h"

#include "engine/scene/component_type.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class Picture : public Asset {};

struct Row {
    std::string name;
    Ref<SceneObject> node;
};
BOOST_DESCRIBE_STRUCT(Row, (), (name, node))

class Sample : public Component {
  public:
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
    SceneObject& second = (*view)->Instantiate(&first);
    EXPECT_EQ(second.Name(), "Root(Clone)");
    const Sample& sample = *second.Get<Sample>();
    EXPECT_EQ(sample.createdWith, "你好");
    EXPECT_EQ(sample.color.a, 128 / 255.0f);
    EXPECT_EQ(sample.size, (Vector2{1, 2}));
    EXPECT_EQ(sample.picture, pictures.picture);
    EXPECT_EQ(sample.node.Get(), second.Find("Panel/Title"));
    EXPECT_EQ(sample.other.Get(), second.Find("Panel")->Get<Sample>());
    EXPECT_EQ(sample.rows[0].node.Get(), &second);
    EXPECT_EQ(sample.rows[1].node.Get(), second.Find("Panel"));
    EXPECT_FALSE(second.Find("Panel")->ActiveSelf());
    EXPECT_EQ(second.Find("Panel")->Transform().LocalPosition(), Vector3(1, 2, 3));
    // A missing picture is an empty one that knows its name.
    EXPECT_EQ(sample.other->picture->name, "missing.png");
}

TEST_F(TemplateTest, CopiesWhatStandsInAScene) {
    const auto view = ViewTemplate::Read(
        "/List\n  /Row active=false\n    Sample node=@Row/Name\n"
        "    /Name\n",
        "view", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& list = (*view)->Instantiate();
    SceneObject& row = *list.Find("Row");
    row.Get<Sample>()->text = "later";
    SceneObject& copy = Instantiate(row, &list);
    EXPECT_EQ(copy.Name(), "Row(Clone)");
    EXPECT_FALSE(copy.ActiveSelf());
    EXPECT_EQ(copy.Get<Sample>()->text, "later");
    EXPECT_EQ(copy.Get<Sample>()->node.Get(), copy.Find("Name"));
}

TEST_F(TemplateTest, NamesFileLineAndFieldOfAMistake) {
    const std::pair<const char*, const char*> cases[] = {
        {"/A\n  Smaple\n", "f:2: there is no component Smaple"},
        {"/A\n  Sample\n    size = [1, a]\n",
         "f:3: Sample.size[1]: expected a number, found a text"},
        {"/A\n  Sample hue=1\n",
         "f:2: Sample has no field hue, but text, color, size, picture, node, other, rows"},
        {"/A\n  Sample rows=[{node: @B}]\n", "f:2: Sample.rows[0].node: there is no node @B"},
        {"/A\n  Sample other=@B\n  /B\n", "f:2: Sample.other: there is no Sample on B"},
        {"/A\n  Sample color=red\n",
         "f:2: Sample.color: expected a colour, #RRGGBB or #RRGGBBAA, found a text"},
        {"/A activ=false\n", "f:1: "},
        {"clap A\n/A\n", "f:1: \"clap\" is no kind of part"},
        {"/A\n/B\n", "f: expected one root, found 2"},
    };
    for (const auto& [text, expected] : cases) {
        const auto view = ViewTemplate::Read(text, "f", pictures);
        EXPECT_TRUE(view.error.starts_with(expected)) << view.error << "\n" << expected;
    }
}

TEST_F(TemplateTest, ClipsStandBesideTheTreeThatTheyMove) {
    const auto view = ViewTemplate::Read(R"(clip Show
  position = {0: [0, 0, 0], 1: [0, 6, 0]}
/Panel
  AnimationPlayer clip=Show
)",
                                         "view", pictures);
    ASSERT_TRUE(view) << view.error;
    SceneObject& panel = (*view)->Instantiate();
    Run(0.5);
    EXPECT_GT(panel.Transform().LocalPosition().y, 0);
    Run(0.6);
    EXPECT_NEAR(panel.Transform().LocalPosition().y, 6, 1e-3);
}

TEST_F(TemplateTest, ScenesHaveManyRoots) {
    const auto court = SceneTemplate::Read("/Court\n/Light\n", "court.scene", pictures);
    ASSERT_TRUE(court) << court.error;
    Scene& scene = (*court)->Open("Court1");
    EXPECT_EQ(scene.Roots().size(), 2u);
    EXPECT_EQ(Scene::Find("Court1"), &scene);
    (*court)->Unload();
    EXPECT_THROW((*court)->Open("Court2"), std::logic_error);
    EXPECT_EQ(Scene::Find("Court2"), nullptr);
}

}  // namespace
