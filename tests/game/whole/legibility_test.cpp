// Whether everybody can read the screens and hit what they tap: the letters, the contrast with what is really drawn
// behind them, the room for them, and the size of each place to tap, on a phone that is 68 mm wide. A failure names the
// screen, the object and the value. With STARWATCH_SHOTS=FOLDER the pictures are saved there.
#include "app/content/content_collection.h"
#include "app/content/skill_text.h"
#include "battle/battle_module.h"
#include "coreobjects/records/battle/skills.h"
#include "coreobjects/records/battle/units.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "driver/object_query.h"
#include "driver/stops/battle_stops.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/group.h"
#include "engine/ui/mask.h"
#include "engine/ui/pointer.h"
#include "engine/ui/screen_point.h"
#include "engine/ui/text/label.h"
#include "net/protocol/messages/guilds.h"
#include "server/guilds/guild_members.h"
#include "server/people/friends.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"
#include "ui/windows/window_manager.h"

#include <hb.h>

#include <cmath>
#include <set>

namespace {

constexpr float PhoneWidth = 68;                                    // In millimetres, as all sizes here.
constexpr float SmallestLetter = 1.05f, SmallestInSentence = 1.25f; // 1.1 and 1.3, rounded.
constexpr float LeastContrast = 4.5f;
constexpr float SmallestTarget = 7;

float Millimetres(float pixels) { return pixels * PhoneWidth / Screen::Size().x; }

// The rectangle in pixels from the upper left corner of the screen.
Rect OnScreen(const SceneObject& object, const Rect& area)
{
    const Rect bounds = area.BoundsIn(object.ToWorld());
    return {{bounds.Min.x, Screen::Size().y - bounds.Max().y}, bounds.Size};
}

// What lists and the screen's edges leave of it.
Rect Visible(const SceneObject& object, Rect area)
{
    area = area.Intersection({{0, 0}, Screen::Size()});
    for (const SceneObject* around = &object; around; around = around->Parent())
        if (const Mask* mask = around->Get<Mask>(); mask && mask->Running())
            area = area.Intersection(OnScreen(*around, mask->Transform().Area()));
    return area;
}

bool IsCut(const SceneObject& object, const Rect& area)
{
    const Vec2 lost = area.Size - Visible(object, area).Size;
    return lost.x > 1 || lost.y > 1;
}

// Whether something else is drawn in front, such as the cover of a locked row.
bool IsCovered(const SceneObject& object, Vec2 point)
{
    const SceneObject* const hit = ObjectAt(point);
    const Graphic* const front = hit ? hit->Get<Graphic>() : nullptr;
    return front && front->Tint().A > 0 && !object.IsWithin(*hit) && Canvas::Of(*hit) == Canvas::Of(object) &&
           TreeOrderPath(*hit) > TreeOrderPath(object);
}

// Both without the colour's alpha.
float Contrast(const Color& a, const Color& b)
{
    const auto light = [](const Color& color) {
        const auto linear = [](float value) {
            return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
        };
        return 0.2126f * linear(color.R) + 0.7152f * linear(color.G) + 0.0722f * linear(color.B) + 0.05f;
    };
    return std::max(light(a), light(b)) / std::min(light(a), light(b));
}

Color Over(const Color& front, const Color& back)
{
    const auto mix = [&](float a, float b) { return a * front.A + b * (1 - front.A); };
    return {mix(front.R, back.R), mix(front.G, back.G), mix(front.B, back.B)};
}

Color MeanOf(const Picture& picture, const Rect& area)
{
    const std::vector<std::uint8_t>& pixels = picture.Pixels();
    Color sum{0, 0, 0, 0};
    const Rect inside = area.Intersection({{0, 0}, {picture.Width(), picture.Height()}});
    for (int y = static_cast<int>(inside.Min.y); y < std::ceil(inside.Max().y); ++y)
        for (int x = static_cast<int>(inside.Min.x); x < std::ceil(inside.Max().x); ++x) {
            const std::uint8_t* const pixel = &pixels[4 * static_cast<std::size_t>(y * picture.Width() + x)];
            sum = {sum.R + pixel[0], sum.G + pixel[1], sum.B + pixel[2], sum.A + 255};
        }
    return sum.A > 0 ? Color{sum.R / sum.A, sum.G / sum.A, sum.B / sum.A} : Color{};
}

bool IsLetterOrDigit(char32_t character)
{
    return character < 128 ? std::isalnum(static_cast<int>(character)) != 0
                           : character >= U'À' && character < U'ʰ' && character != U'×' && character != U'÷';
}

int WordsInLongestParagraph(std::u32string_view text)
{
    int most = 0, words = 1;
    for (const char32_t character : text) {
        words = character == U'\n' ? 1 : words + (character == U' ');
        most = std::max(most, words);
    }
    return most;
}

class Legibility : public GameTest, public testing::WithParamInterface<const char*>
{
protected:
    Legibility() { Language(GetParam()); }

    void Check(std::string_view stop)
    {
        GoTo(stop);
        CheckScreen(stop);
    }

    void GoTo(std::string_view stop)
    {
        for (int i = 0; i < 5 && TopWindow(); ++i) {
            m_Game.Back();
            m_Game.Wait(0.6);
        }
        if (m_Game.IsShown("PageBar/Town"))
            m_Game.Tap("PageBar/Town");
        m_Game.Reach(stop);
        m_Game.Wait(1);
        m_Screen = stop;
    }

    // As it is now.
    void CheckScreen(std::string_view name)
    {
        m_Screen = name;
        m_Game.Shot(Format("{0}-{1}", name, GetParam()));
        CheckTexts();
        CheckOverlaps();
        CheckTargets();
    }

    // Whether one text runs into another.
    void CheckOverlaps()
    {
        std::vector<std::pair<const Label*, Rect>> lines;
        for (const Text& text : Texts()) {
            const Label& label = *text.Shown;
            const TextBlock& block = label.Block();
            for (const TextBlock::Line& line : block.Lines()) {
                const Vec2 size(line.Width, block.Measure().Size * block.Measure().Shrink * 0.7f);
                const Rect area = Visible(label.Object(),
                                          OnScreen(label.Object(), {label.Transform().Area().Min + line.Start, size}));
                if (area.Size.x <= 0 || area.Size.y <= 0 || IsCovered(label.Object(), area.Center()))
                    continue;
                for (const auto& [other, place] : lines)
                    if (const Vec2 both = place.Intersection(area).Size; other != &label && both.x > 1 && both.y > 1)
                        Fault(label.Object(), Format("\"{0}\" runs into \"{1}\"", label.Text(), other->Text()));
                lines.emplace_back(&label, area);
            }
        }
    }

    // Whether the label there has room for this text as well.
    void CheckRoomFor(std::string_view text, std::string_view path)
    {
        Label& label = *m_Game.WaitFor(path).Get<Label>();
        const std::string before = label.Text();
        label.Text(std::string(text));
        CheckRoom(label);
        label.Text(before);
    }

private:
    static UIGenericWindow* TopWindow()
    {
        return UIWindowManager::Instance ? UIWindowManager::Instance->TopWindow() : nullptr;
    }

    void Fault(const SceneObject& object, std::string_view what)
    {
        std::string path = ObjectQuery::PathOf(object);
        if (m_Known.insert(path + std::string(what)).second)
            ADD_FAILURE() << m_Screen << ": " << path << ": " << what;
    }

    struct Text
    {
        Label* Shown;
        std::u32string Characters;
        bool IsDisabled = false;
    };

    // Those of the window in front, if there is one.
    static std::vector<Text> Texts()
    {
        std::vector<Text> texts;
        const SceneObject& screen = TopWindow() ? TopWindow()->Object() : World::Current().Root();
        for (Label* const label : screen.GetInChildren<Label>()) {
            const Canvas* const canvas = Canvas::Of(label->Object());
            Text text{label, (label->Markup() ? ReadMarkup : WithoutMarkup)(label->Text()).Characters};
            if (!label->Running() || !canvas || canvas->InWorld ||
                std::ranges::none_of(text.Characters, IsLetterOrDigit))
                continue;
            bool isFading = false;
            for (const SceneObject* around = &label->Object(); around; around = around->Parent()) {
                if (const Group* const group = around->Get<Group>())
                    isFading = isFading || group->Alpha() < 1;
                if (const Control* const control = around->Get<Control>())
                    text.IsDisabled = text.IsDisabled || !control->Usable();
            }
            if (!isFading)
                texts.push_back(std::move(text));
        }
        return texts;
    }

    void CheckTexts()
    {
        const std::vector<Text> texts = Texts();
        std::vector<Color> tints;
        for (const Text& text : texts) {
            tints.push_back(text.Shown->Tint());
            text.Shown->Tint(text.Shown->Tint().WithAlpha(0));
        }
        World::Current().Get<Canvases>().Frame();
        const std::shared_ptr<Picture> behind = Render();
        for (std::size_t i = 0; i < texts.size(); ++i)
            texts[i].Shown->Tint(tints[i]);
        for (const Text& text : texts)
            Check(text, *behind);
    }

    void Check(const Text& text, const Picture& picture)
    {
        const Label& label = *text.Shown;
        const TextBlock& block = label.Block();
        const auto outline = [&](const char* name) {
            return DescriptionFor<Label>().FindField(name)->GetNumbers(&label);
        };
        const bool isOutlined = outline("Outline")[0] >= 2;
        const auto around = outline("OutlineTint");

        float smallest = INFINITY, weakest = INFINITY;
        for (const TextBlock::Line& line : block.Lines())
            for (const PlacedGlyph& glyph : block.Text().PlaceLine(line, block.Measure())) {
                const char32_t character = text.Characters[std::min(glyph.Character, text.Characters.size() - 1)];
                hb_glyph_extents_t ink;
                if (!glyph.Face || !IsLetterOrDigit(character) ||
                    !hb_font_get_glyph_extents(glyph.Face->Shaper(), glyph.Index, &ink))
                    continue;
                const float height = -static_cast<float>(ink.height) / glyph.Face->UnitsPerEm() * glyph.Size;
                const Rect area =
                    OnScreen(label.Object(),
                             {label.Transform().Area().Min + line.Start + Vec2(glyph.X, 0), {glyph.Advance, height}});
                if (area.Size.y < 1 || IsCut(label.Object(), area) || IsCovered(label.Object(), area.Center()))
                    continue;
                const Color behind = MeanOf(picture, area);
                const TextStyle& style = block.Text().StyleAt(glyph.Character);
                Color color = style.Tint.value_or(label.Tint());
                color.A *= label.Tint().A;
                color = Over(color, behind);
                const Color ground = isOutlined ? Over({around[0], around[1], around[2], around[3]}, behind) : behind;
                weakest = std::min(weakest, Contrast(color, ground));
                smallest = std::min(smallest, Millimetres(area.Size.y));
            }
        if (smallest == INFINITY)
            return;
        const bool isSentence = WordsInLongestParagraph(text.Characters) >= 8;
        if (smallest < (isSentence ? SmallestInSentence : SmallestLetter))
            Fault(label.Object(), Format("letters of {0:0.00} mm in \"{1}\"", smallest, label.Text()));
        if (weakest < LeastContrast && !text.IsDisabled)
            Fault(label.Object(), Format("a contrast of {0:0.0} in \"{1}\"", weakest, label.Text()));
        CheckRoom(label);
    }

    void CheckRoom(const Label& label)
    {
        const TextBlock& block = label.Block();
        constexpr float tolerance = 2;
        float low = block.Room().y, high = 0;
        for (const TextBlock::Line& line : block.Lines()) {
            if (line.Width > block.Room().x + tolerance)
                Fault(label.Object(),
                      Format("\"{0}\" is {1:0} units wide, its room {2:0}", label.Text(), line.Width, block.Room().x));
            if (line.CutsWord)
                Fault(label.Object(), Format("\"{0}\" breaks within a word", label.Text()));
            low = std::min(low, line.Start.y);
            high = std::max(high, line.Start.y + block.Measure().Size * block.Measure().Shrink * 0.7f);
        }
        if (high - low > block.Room().y + tolerance)
            Fault(label.Object(),
                  Format("\"{0}\" is {1:0} units high, its room {2:0}", label.Text(), high - low, block.Room().y));
    }

    // The object that gets a tap there.
    static const SceneObject* TappedAt(Vec2 point)
    {
        const SceneObject* object = PointerTargetAt(point);
        while (object && !object->Get<OnClick>() && !object->Get<Control>())
            object = object->Parent();
        return object;
    }

    void CheckTargets()
    {
        for (const Control* const control : World::Current().Root().GetInChildren<Control>()) {
            const SceneObject& object = control->Object();
            const RectTransform* const transform = RectTransform::Of(object);
            if (!control->Running() || !control->Usable() || !transform || !Canvas::Of(object) ||
                IsCut(object, OnScreen(object, transform->Area())))
                continue;
            const std::optional<Vec2> point = ObjectQuery::TapTargetOf(object).Point;
            if (!point || TappedAt(*point) != &object)
                continue;
            for (const Vec2 way : {Vec2(1, 0), Vec2(0, 1)}) {
                float length = 2; // The pixels at both ends are cut.
                for (const float side : {-1.0f, 1.0f})
                    for (Vec2 at = *point + way * side; Millimetres(length) < SmallestTarget && TappedAt(at) == &object;
                         at += way * side)
                        ++length;
                if (Millimetres(length) < SmallestTarget)
                    Fault(object,
                          Format("only {0:0.0} mm {1} to tap", Millimetres(length), way.x > 0 ? "wide" : "high"));
            }
        }
    }

    std::string m_Screen;
    std::set<std::string> m_Known;
};

} // namespace

TEST_P(Legibility, EverybodyCanReadTheLobbyAndHitItsButtons)
{
    for (const char* const stop :
         {"lobby",   "cards",      "card-info",     "pvp",           "arenas",      "guild-search",
          "guild",   "guild-info", "league-search", "league-create", "league",      "shop",
          "menu",    "settings",   "profile",       "rename",        "mail",        "ranking",
          "friends", "missions",   "activities",    "news",          "avatar",      "campaign",
          "map",     "supply",     "branch",        "engage",        "place-report"})
        Check(stop);
}

TEST_P(Legibility, EverybodyCanReadTheBattlesAndHitTheirButtons)
{
    for (const char* const stop : {"team-battle", "victory", "records", "capture", "field", "chest"}) {
        Check(stop);
        m_Game.Close();
    }
}

// Vortex has the longest of all skill texts, and at the highest level a health of four digits.
TEST_P(Legibility, EverybodyCanReadWhatEachCardDoesInBattle)
{
    constexpr std::int64_t Vortex = 204120;
    constexpr int Level = 10;
    m_Game.Reach("lobby");
    BattleSession session = BattleSession::ForScenario("starters");
    for (auto& player : session.Setup.Players)
        player.Deck = {{Vortex, Level}};
    BattleStops::Enter(m_Game, std::move(session));
    m_Game.WaitFor("SkillPanel");
    m_Game.Wait(0.6);
    CheckScreen("vortex");

    for (const auto* const card : SheetRows<CoreObjects::Card>()) {
        const auto* const unit = CoreObjects::Unit::Resolve(card->CallID());
        const auto* const special = unit ? CoreObjects::Skill::Resolve(unit->DisplayedSkill(2)) : nullptr;
        if (!special || special->TiggerCond(1) != std::to_string(static_cast<int>(SKILL_TRIGGER::TRIGGER_ACTION)))
            continue;
        CheckRoomFor(SkillText(unit->DisplayedSkill(1), Level), "Attack/Summary");
        CheckRoomFor(SkillText(unit->DisplayedSkill(2), Level), "Special/Summary");
        CheckRoomFor(WLAssets::GetCard(card->SerialNumber()).name(), "Target/Name");
    }

    m_Game.Tap("SkillPanel/Attack"); // Before the first turn is over, the special skill isn't ready.
    m_Game.WaitUntilGone("SkillPanel", 1);
    m_Game.WaitFor("SkillPanel");
    m_Game.Tap("SkillPanel/Special");
    m_Game.WaitFor("Turn/Banner");
    m_Game.Wait(0.5);
    CheckScreen("vortex-special");
}

TEST_P(Legibility, LongNamesLeaveRoomForTheRest)
{
    m_Game.Reach("guild");
    TestClient other(m_Server);
    other.LogIn();
    EditPlayer([&](ServerPlayer& player) {
        CoreObjects::Account& friendly = m_Server->Accounts.Find(other.ID)->Account;
        for (CoreObjects::Account* const account : {&player.Account, &friendly}) {
            account->PlayerName("WMammothWM");
            account->Trophy(3999);
        }
        GuildOf(player)->Name("Mammoth Wanderers MW");
        MakeFriends(player, *m_Server->Accounts.Find(other.ID), WLClient::FriendsQueryFilter::Manual);
    });
    other.Ask(WLClient::NetGuildJoin{other.ID, GuildOf(Player())->ID()});
    for (const char* const stop : {"lobby", "guild", "guild-info", "profile", "ranking", "friends"}) {
        GoTo(stop);
        CheckOverlaps();
    }
    EXPECT_TRUE(m_Game.IsShown("Friend 0/Notes/Guild"));
}

INSTANTIATE_TEST_SUITE_P(, Legibility, testing::Values("en_us", "de_dd"),
                         [](const auto& language) { return std::string(language.param); });
