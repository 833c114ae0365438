#include "base/bytes.h"
#include "base/digest.h"
#include "base/files.h"
#include "coreobjects/core_object_manager.h"
#include "coreobjects/records/battle/unit_bodies.h"
#include "coreobjects/records/small_tables.h"
#include "engine/core/assets/package.h"
#include "engine/core/reflection/data_node.h"
#include "engine/graphics/texture.h"
#include "tests/base/temporary_folder.h"
#include "tests/programs/run_program.h"

#include <gtest/gtest.h>

#include <map>

namespace {

class Pack : public testing::Test
{
protected:
    Pack()
    {
        Write("packages.yaml", "- { Name: sheet, Holds: [data/] }\n"
                               "- { Name: default, Holds: [''], Needs: [sheet] }");
        Write("pictures/dot.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='6' height='4'/>");
        Write("sounds/beep.yaml", "Loop: true\nLayers: [{ Notes: [C4, E4+G4], Every: 0.1, Length: 0.3 }]");
        Write("tables/GameTip.csv", "Serial,Type,Prefab,Color:String\n7,2,\"a \"\"b\"\", c\",red\n8,,,\n");
        Write("tables/ActionPoint.csv", "Field,Default,3\nLevel,1,\nMaximumActionPoint,60,90");
        Write("templates/dot.yaml", "Rect: { size: [6, 4] }\nImage: { Sprite: dot }");
    }

    void Write(const std::string& path, std::string_view text) const { Files::Write(Source() / path, text); }
    Files::Path Source() const { return m_Folder.Path() / "my content"; }

    ProgramRun Run(const std::string& output = "packed") const
    {
        return RunProgram("pack", Format("{0} {1}", Quoted(Source()), Quoted(m_Folder.Path() / output)));
    }

    // The files of the packages that the list names, by package.
    std::map<std::string, std::shared_ptr<Package>> Open(const std::string& output = "packed") const
    {
        const Files::Path folder = m_Folder.Path() / output;
        const DataNode list = DataNode::FromJson(Files::Read(folder / "BuiltinAssetBundle.json").value(), "list");
        std::map<std::string, std::shared_ptr<Package>> packages;
        for (const DataNode& entry : list.Find("AssetBundles")->Items()) {
            const std::string hash = entry.Find("Hash")->Scalar(), sha256 = entry.Find("Sha256")->Scalar();
            const Files::Path file = folder / "loader" / (hash + ".ab");
            EXPECT_EQ(Digest::Hex(Digest::Sha256(Files::Read(file).value())), sha256);
            EXPECT_EQ(sha256.substr(0, 32), hash);
            packages[entry.Find("Name")->Scalar()] = Package::Open(file);
        }
        return packages;
    }

    // All that are there, also those that no list names any more.
    std::set<Files::Path> Packages(const std::string& output = "packed") const
    {
        std::set<Files::Path> files;
        for (const auto& entry : std::filesystem::directory_iterator(m_Folder.Path() / output / "loader"))
            files.insert(entry.path());
        return files;
    }

    TemporaryFolder m_Folder;
};

// Two aliens over one body plan, each with a card.
class PackCast : public Pack
{
protected:
    PackCast()
    {
        Write("clips/act.yaml", "length: 1\nevents: { 0.2: TakeOff, 0.25: Strike, 0.5: Strike, 0.6: Land }");
        Write("clips/rest.yaml", "length: 2");
        WritePlan("ATTACK1: { Clip: act, Speed: 2 }, ATTACK2: act", "Point Hit");
        WriteAlien("red", "#ff0000");
        WriteAlien("green", "#00ff00");
        Write("tables/Unit.csv", "Serial,UnitType,Model:String,MinHP,MaxRange,Logics\n"
                                 "10,2,red,1,0,idle\n20,2,green,1,0,idle");
        Write("tables/UnitLogic.csv", "Serial,Set,State,Logic,Clip\n1,idle,POP,KSPopLogic,BIRTH\n"
                                      "2,idle,BIRTH,KSBirthLogic,BIRTH\n3,idle,SEARCH_MOVE,KSPopLogic,READY\n"
                                      "4,idle,DEATH,KSDeathLogic,DEATH");
        Write("tables/Card.csv", "Serial,CallID,Rarity\n11,10,1\n21,20,1");
        Write("renders.yaml", "common/Apple: red");
        Write("templates/renders/studio.yaml", "Camera: { Background: '#00000000' }");
        Write("templates/renders/portrait.yaml", "Canvas: {}\nchildren: [{ name: Scene, Image: {} }, { name: Emblem, "
                                                 "Image: {} }, { name: Figure, Rect: { anchor: stretch }, Image: {} }, "
                                                 "{ name: Frame, Image: {} }]");
        for (const std::string picture : {"cards/scene", "cards/common", "races/orc"})
            Write("pictures/" + picture + ".svg", "<svg xmlns='http://www.w3.org/2000/svg' width='2' height='2'/>");
    }

    void WritePlan(const std::string& attacks, const std::string& hitPoint) const
    {
        std::string plan = "UnitModel: { Radius: 0.75 }\nAnimator: { States: { ";
        for (const std::string clip : {"READY", "IDLE1", "MOVE", "RUN", "BIRTH", "HIT", "HIT2", "HIT3", "SpHIT",
                                       "SpHIT2", "SpHIT3", "DEATH", "WIN"})
            plan += clip + ": rest, ";
        Write("templates/plan.yaml",
              plan + "JUMP: act, " + attacks + " } }\nchildren: [{ name: " + hitPoint +
                  " }, { name: Point Project }, { name: Point Head }, { name: HPUI }, { name: VFX }, "
                  "{ position: [1, 0, 0], children: [{ name: SummonPoint2, position: [0, 0, 1.5] }] }]");
    }

    void WriteAlien(const std::string& name, const std::string& color) const
    {
        Write("templates/" + name + ".yaml",
              "template: plan\nMesh: { Shape: Sphere, Shader: Unlit, Tint: '" + color + "' }");
    }

    // RGBA of a pixel, at normalized image coordinates.
    std::vector<int> Pixel(const std::string& name, float at) const
    {
        const auto picture = Picture::Decode(Open().at("default")->Read("pictures/" + name + ".png").value(), name);
        const auto of = [&](int size) { return static_cast<int>(static_cast<float>(size) * at); };
        const auto first =
            picture->Pixels().begin() + 4 * (of(picture->Height()) * picture->Width() + of(picture->Width()));
        return {first, first + 4};
    }

    // When each cached picture was rendered.
    std::map<Files::Path, std::filesystem::file_time_type> Rendered() const
    {
        std::map<Files::Path, std::filesystem::file_time_type> times;
        for (const auto& entry : std::filesystem::directory_iterator(m_Folder.Path() / "packed/rendered"))
            times[entry.path()] = entry.last_write_time();
        return times;
    }
};

} // namespace

TEST_F(Pack, MakesWhatTheProgramLoads)
{
    const ProgramRun run = Run();
    ASSERT_EQ(run.Status, 0) << run.Output;
    EXPECT_EQ(run.Output, "");

    const auto packages = Open();
    EXPECT_EQ(packages.at("default")->List(),
              (std::vector<std::string>{"pictures/dot.png", "sounds/beep.sound", "templates/dot.yaml"}));
    EXPECT_EQ(packages.at("default")->Read("pictures/dot.png")->substr(16, 8), std::string("\0\0\0\6\0\0\0\4", 8));
    EXPECT_EQ(packages.at("default")->Read("sounds/beep.sound")->size(), 44u + 2 * 8820); // The last note wraps around.

    CoreObjectManager store;
    ASSERT_TRUE(store.loadBinary(packages.at("sheet")->Read("data/module/alldatasheet/alldatasheet.bytes").value()));
    const auto* tip = store.getCoreObject<CoreObjects::GameTip>("GameTip", 7);
    ASSERT_TRUE(tip);
    EXPECT_EQ(tip->Type(), CoreObjects::ETipType::TwoVsTwo);
    EXPECT_EQ(tip->Prefab(), "a \"b\", c");
    EXPECT_EQ(tip->getAttribute("Color").ToString(), "red");
    EXPECT_TRUE(store.getCoreObject("GameTip", 8));

    const auto* points = store.getCoreObject<CoreObjects::ActionPoint>("ActionPoint", 3);
    ASSERT_TRUE(points);
    EXPECT_EQ(points->MaximumActionPoint(), 90);
    EXPECT_EQ(points->Level(), 1);
    EXPECT_EQ(store.getDefaultValue("ActionPoint", "MaximumActionPoint").ToInt32(), 60);
}

// A BOM, CRLF line ends, rows of only commas, and stray quotes.
TEST_F(Pack, AcceptsCsvAsSpreadsheetsSaveIt)
{
    Write("tables/GameTip.csv",
          "\uFEFFSerial,Type,Prefab\r\n 7 , 2 ,\"two\r\nlines\"\r\n,,\r\n8,\"\",5\" wide\r\n9,1,6\"");
    const ProgramRun run = Run();
    ASSERT_EQ(run.Status, 0) << run.Output;

    CoreObjectManager store;
    ASSERT_TRUE(store.loadBinary(Open().at("sheet")->Read("data/module/alldatasheet/alldatasheet.bytes").value()));
    std::string tips;
    for (const auto* tip : store.getStaticCoreObjects<CoreObjects::GameTip>())
        tips += Format("{0} {1} {2}; ", tip->SerialNumber(), static_cast<int>(tip->Type()), tip->Prefab());
    EXPECT_EQ(tips, "7 2 two\nlines; 8 0 5\" wide; 9 1 6\"; ");
}

TEST_F(Pack, RefusesAMissingOrDuplicateTextID)
{
    Write("tables/String/cards.csv", "Serial,en_us\n1,Level up");
    Write("tables/String/shop.csv", "Serial,de_dd,en_us\n2,Kaufen,Buy");
    Write("templates/title.yaml", "name: Title\nLabel: {}\nLocalizedText: { StringID: 2 }");
    ASSERT_EQ(Run().Output, "");

    Write("templates/title.yaml", "name: Title\nLabel: {}\nLocalizedText: { StringID: 3 }");
    EXPECT_NE(Run().Output.find("title.yaml: 'Title' shows the text 3, which doesn't exist"), std::string::npos);
    Write("tables/String/shop.csv", "Serial,en_us\n1,Buy");
    EXPECT_NE(Run().Output.find("shop.csv:2: the serial 1 stands here twice"), std::string::npos);
}

// By it a server notices a game that still has other tables.
TEST_F(Pack, TheTablesVersionFollowsTheirNumbersButNoTexts)
{
    const auto version = [&] {
        EXPECT_EQ(Run().Output, "");
        CoreObjectManager store;
        EXPECT_TRUE(store.loadBinary(Files::Read(m_Folder.Path() / "packed/datasheet.bytes").value()));
        return store.getDefaultValue("GameConfig", "ABVersion").ToInt32();
    };
    Write("tables/String.csv", "Serial,en_us\n1,Buy");
    const int first = version();
    Write("tables/String.csv", "Serial,en_us\n1,Buy it\n2,Sell");
    EXPECT_EQ(version(), first);
    Write("tables/ActionPoint.csv", "Field,Default,3\nLevel,1,\nMaximumActionPoint,60,91");
    EXPECT_NE(version(), first);
}

TEST_F(Pack, SameContentGivesSamePackages)
{
    ASSERT_EQ(Run("one").Status, 0);
    ASSERT_EQ(Run("two").Status, 0);
    EXPECT_EQ(Files::Read(m_Folder.Path() / "one/BuiltinAssetBundle.json"),
              Files::Read(m_Folder.Path() / "two/BuiltinAssetBundle.json"));

    // A change leaves the other package as it is.
    std::filesystem::remove(Source() / "templates/dot.yaml");
    ASSERT_EQ(Run("one").Status, 0);
    EXPECT_EQ(Packages("one").size(), 3u);
}

// A game that was started before an update still opens its packages after it, and after the next one.
TEST_F(Pack, KeepsReplacedPackagesForADay)
{
    const auto age = [this](int days) {
        for (const Files::Path& package : Packages())
            std::filesystem::last_write_time(package, std::filesystem::file_time_type::clock::now() -
                                                          std::chrono::days(days) - std::chrono::minutes(1));
    };
    ASSERT_EQ(Run().Status, 0);
    const std::set<Files::Path> first = Packages();
    age(9);
    for (const char* const size : {"[7, 4]", "[8, 4]"}) {
        Write("templates/dot.yaml", Format("Rect: { size: {0} }", size));
        ASSERT_EQ(Run().Status, 0);
    }
    EXPECT_TRUE(std::ranges::includes(Packages(), first));
    EXPECT_EQ(Packages().size(), 4u);

    age(1);
    ASSERT_EQ(Run().Status, 0);
    EXPECT_EQ(Packages().size(), 2u);
    EXPECT_EQ(Open().size(), 2u);
}

TEST_F(Pack, PlaysAScoreForAsLongAsItsBars)
{
    Write("sounds/tune.abc", "X: 1\nM: 4/4\nL: 1/4\nQ: 1/4=120\nK: C\nCDEF | G2 z2 |");
    const ProgramRun run = Run();
    ASSERT_EQ(run.Status, 0) << run.Output;
    const std::string tune = Open().at("default")->Read("sounds/tune.sound").value();
    constexpr std::size_t EndOfPage = 6; // Where a page of an Ogg file has the number of samples up to its end.
    ByteReader lastPage(std::string_view(tune).substr(tune.rfind("OggS") + EndOfPage));
    EXPECT_NEAR(static_cast<double>(lastPage.UInt64()) / 44100, 4, 0.005);
}

TEST_F(Pack, ReportsAllErrorsOfAllFilesAtOnce)
{
    Write("pictures/torn.svg", "<svg");
    Write("settings.yaml", "LobbyAddress: { Prot: 1 }");
    Write("sounds/odd.yaml", "Layers:\n  - { Wave: Round }");
    Write("sounds/off.yaml", "Layers:\n  - { Notes: [H4] }");
    Write("sounds/slip.abc", "X: 1\nM: 4/4\nL: 1/4\nK: C\nCDEF | CDE |\n%%MIDI progam 3\nCDEF |");
    Write("sounds/torn.ogg", "OggS");
    Write("tables/GameTip.csv", "Serial,Arena,Type\n1,x,1\n1,2,1\n,3,1\n4,1,1,1");
    Write("tables/Arena.csv", "Serial,Size\n");
    Write("tables/Item.csv", "Serial,Name\n1,a\n2,\"b\n3,c\n");
    Write("tables/News.csv", "Serial,de_dd\n1,gr\xFC\xDF");
    Write("tables/Season.csv", "Serial,EndDate,EndDate\n1,2,3");
    Write("tables/String.csv", "Serial,en_us\n1,a\n2," + std::string(65536, 'a'));
    Write("theme.yaml", "colors:\n  red: reddish\nstyles:\n  big: { Image: { Sise: 3 } }");
    Write("clips/turn.yaml", "tracks:\n  Leg.rotation.z: { 0: 0, 1: 90 }");
    Write("templates/a.yaml", "Animator:\n  States: { Turn: turn }");
    Write("templates/b.yaml", "Image:\n  Sprite: gone\nchildren:\n  - Button: { OnClick: Jump }\n    style: dim");
    Write("templates/c.yaml", "Picture: {}\nImage: { Sprit: dot, Tin: red }");

    const ProgramRun run = Run();
    EXPECT_EQ(run.Status, 1);
    for (const std::string_view fault : {
             "pictures/torn.svg: rsvg-convert can't draw this",
             "settings.yaml:1: there is no field 'Prot' here",
             "sounds/odd.yaml:2: 'Round' is none of Sine",
             "sounds/off.yaml: 'H4' is no note",
             "sounds/slip.abc:5: ",
             "sounds/slip.abc:6: ",
             "sounds/torn.ogg: this is no Ogg Vorbis file",
             "tables/GameTip.csv:2: ",
             "tables/GameTip.csv:3: the serial 1 stands here twice",
             "tables/GameTip.csv:4: '' is no serial",
             "tables/GameTip.csv:5: there are more cells than columns",
             "tables/Arena.csv:1: Arena has no field 'Size'; a new one needs its type, as in Size:Int",
             "tables/Item.csv:3: the quotation mark of this cell is never closed",
             "tables/News.csv:1: the file isn't saved as UTF-8",
             "tables/Season.csv:1: the column 'EndDate' stands here twice",
             "tables/String.csv:3: a text of 65536 bytes is too long",
             "theme.yaml:2: ",
             "theme.yaml:4: there is no field 'Sise' here",
             "clips/turn.yaml:2: ",
             "templates/b.yaml:2: the content has no pictures/gone.png",
             "templates/b.yaml:4: no component of 'Object' has a method 'Jump'",
             "templates/b.yaml:5: the theme has no style 'dim'",
             "templates/c.yaml:1: there is no component 'Picture'",
             "templates/c.yaml:2: there is no field 'Sprit' here",
             "templates/c.yaml:2: there is no field 'Tin' here",
         })
        EXPECT_NE(run.Output.find((Source() / fault).string()), std::string::npos) << fault << "\n" << run.Output;
    EXPECT_FALSE(std::filesystem::exists(m_Folder.Path() / "packed/loader"));
}

TEST_F(PackCast, DerivesBodiesAndPicturesFromModels)
{
    const ProgramRun run = Run();
    ASSERT_EQ(run.Status, 0) << run.Output;
    EXPECT_TRUE(Open().at("default")->Read("templates/battle/ai/20.yaml"));

    CoreObjectManager store;
    ASSERT_TRUE(store.loadBinary(Open().at("sheet")->Read("data/module/alldatasheet/alldatasheet.bytes").value()));
    const auto* body = store.getCoreObject<CoreObjects::UnitBody>("UnitBody", 20);
    ASSERT_TRUE(body);
    EXPECT_EQ(body->Radius(), 0.75);
    EXPECT_EQ(body->SummonPoint(1), "");
    EXPECT_EQ(body->SummonPoint(2), "1,0,1.5");
    for (const char* clip : {" BIRTH=2 ", " JUMP=1@0.2,0.6 ", " ATTACK1=0.5@0.125,0.25 ", " ATTACK2=1@0.25,0.5"})
        EXPECT_NE(body->Clips().find(clip), std::string::npos) << clip << " in " << body->Clips();

    const std::vector red{255, 0, 0, 255}, green{0, 255, 0, 255};
    for (const char* picture : {"figures/11", "portraits/11", "common/Face10", "common/Apple"})
        EXPECT_EQ(Pixel(picture, 0.5f), red) << picture;
    EXPECT_EQ(Pixel("portraits/21", 0.5f), green);
    EXPECT_EQ(Pixel("figures/21", 0.05f)[3], 0);
}

TEST_F(PackCast, RendersOnlyTheModelThatChanged)
{
    ASSERT_EQ(Run().Status, 0);
    const auto before = Rendered();
    WriteAlien("green", "#0000ff");
    ASSERT_EQ(Run().Status, 0);
    const auto after = Rendered();
    EXPECT_EQ(after.size(), before.size());
    const auto isNew = [&](const auto& file) {
        return !before.contains(file.first) || before.at(file.first) != file.second;
    };
    EXPECT_EQ(std::ranges::count_if(after, isNew), 3); // Its figure, portrait and face.
    EXPECT_EQ(Pixel("portraits/21", 0.5f), (std::vector{0, 0, 255, 255}));
}

TEST_F(PackCast, RefusesWhatLacksAPointAClipOrAPicture)
{
    const auto expectFault = [&](const std::string& fault) {
        const ProgramRun run = Run();
        EXPECT_EQ(run.Status, 1);
        EXPECT_NE(run.Output.find(fault), std::string::npos) << fault << "\n" << run.Output;
    };
    WritePlan("ATTACK1: act, ATTACK2: act", "Point Hut");
    expectFault("tables/Unit.csv:2: the model 'red' has no point 'Point Hit'");
    WritePlan("ATTACK1: act", "Point Hit");
    expectFault("tables/Unit.csv:3: the model 'green' has no clip ATTACK2");
    WritePlan("ATTACK1: rest, ATTACK2: act", "Point Hit");
    expectFault("tables/Unit.csv:2: the clip ATTACK1 of 'red' has no event Strike");
    Write("tables/Unit.csv", "Serial,UnitType,Model:String\n10,1,red\n20,2");
    expectFault("tables/Unit.csv:2: there is no player's unit to hold this weapon");
    expectFault("tables/Card.csv:3: there is no picture 'figures/21'");
    Write("tables/Item.csv", "Serial,Icon\n1,Apple\n2,Pear");
    expectFault("tables/Item.csv:3: there is no picture 'common/Pear'");
}
