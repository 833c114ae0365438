#include "base/folder_lock.h"
#include "engine/graphics/texture.h"
#include "tests/base/temporary_folder.h"
#include "tests/programs/run_program.h"
#include "tests/server/content_server.h"

#include <gtest/gtest.h>

TEST(Starwatch, ShowsTheGalleryWithoutADisplay)
{
    const TemporaryFolder folder;
    const std::string shot = (folder.Path() / "a shot.png").string();
    const ProgramRun run =
        RunProgram("starwatch", Format("--headless --until gallery --size 270x480 --shot {0} --data {1}", Quoted(shot),
                                       Quoted(folder.Path() / "data")));
    ASSERT_EQ(run.Status, 0) << run.Output;
    const auto picture = Picture::Decode(Files::Read(shot).value(), shot);
    EXPECT_EQ(picture->Width(), 270);
    EXPECT_EQ(picture->Height(), 480);
}

TEST(Starwatch, ReachesTheLobbyAndKeepsItsAccountForTheNextRun)
{
    const TemporaryFolder folder;
    const std::string data = (folder.Path() / "data").string(), shot = (folder.Path() / "shot.png").string();
    for (const char* const leftAt : {"training", "match"})
        EXPECT_EQ(RunGame(Format("--headless --until {0} --data {1}", leftAt, Quoted(data))).Status, 0);
    const auto play = [&] {
        const ProgramRun run =
            RunGame(Format("--headless --until lobby --shot {0} --data {1}", Quoted(shot), Quoted(data)));
        EXPECT_EQ(run.Status, 0) << run.Output;
        EXPECT_TRUE(Picture::Decode(Files::Read(shot).value(), shot));
        EXPECT_EQ(run.Output, ""); // The terminal is for errors.
        const std::string log = Files::Read(data + "/starwatch.log").value();
        const std::size_t account = log.find("Account:");
        return log.substr(account, log.find('\n', account) - account);
    };
    const std::string player = play();
    EXPECT_EQ(play(), player);

    const FolderLock running(data, "");
    const ProgramRun second = RunGame(Format("--headless --data {0}", Quoted(data)));
    EXPECT_EQ(second.Status, 1);
    EXPECT_TRUE(second.Output.starts_with("Another game is already using the data folder")) << second.Output;
}

// A content update must tear down all earlier state.
TEST(Starwatch, RestartsWithTheContentOfANewerServer)
{
    namespace fs = std::filesystem;
    const TemporaryFolder folder;
    const fs::path content = folder.Path() / "content";
    fs::copy(ProgramFolder() / "../content", content, fs::copy_options::recursive);

    const fs::path list = content / PackedContent::List;
    std::string packages = Files::Read(list).value();
    const std::string mark = R"("Hash":")";
    const std::size_t hash = packages.find(mark, packages.find(R"("Name":"default")")) + mark.size();
    const std::string file = packages.substr(hash, packages.find('"', hash) - hash) + PackedContent::Ending;
    packages.insert(hash, "newer-");
    Files::Write(list, packages);
    fs::rename(content / PackedContent::Folder / file, content / PackedContent::Folder / ("newer-" + file));

    const ProgramRun run = RunCommand(Format(R"(bash -c 'exec 3< <(exec "$0/localserver" --data "$1" --content "$2")
        server=$!; IFS== read -r _ url <&3
        "$0/starwatch" --headless --until lobby --data "$1/data" --server $url; status=$?
        kill $server; exit $status' {0} {1} {2})",
                                             Quoted(ProgramFolder()), Quoted(folder.Path()), Quoted(content)));
    EXPECT_EQ(run.Status, 0) << run.Output;
    EXPECT_TRUE(fs::exists(folder.Path() / "data/.loader" / ("newer-" + file)));
}

TEST(Starwatch, EndsWithTheMessageThatKeepsItFromTheLobby)
{
    const TemporaryFolder folder;
    ContentServer web(folder.Path());
    web.Say("/server.json", 200, R"({"ForceMaintenance":true})");
    std::string address = web.Url();
    address.pop_back(); // The last slash, as people type it.
    const ProgramRun run = RunProgram(
        "starwatch", Format("--headless --until lobby --data {0} --server {1}", Quoted(folder.Path()), address));
    EXPECT_EQ(run.Status, 1);
    EXPECT_TRUE(run.Output.ends_with("Sorry, the servers are under maintenance. Please try again later.\n"))
        << run.Output;
}

TEST(Starwatch, EndsWhenItsServerCannotBeReached)
{
    const TemporaryFolder folder;
    const ProgramRun run = RunGame(Format("--headless --data {0} --server http://127.0.0.1:1/", Quoted(folder.Path())));
    EXPECT_EQ(run.Status, 1);
    EXPECT_NE(run.Output.find("Unable to connect to the server"), std::string::npos) << run.Output;
}

TEST(Starwatch, ReportsInvalidUsage)
{
    const TemporaryFolder data;
    const std::string emptyData = "--data " + Quoted(data.Path());
    const struct
    {
        const char* Arguments;
        int Status;
        const char* ExpectedOutput;
    } cases[] = {
        {"--data here --help", 0, "play up to there: "},
        {"--headles", 2, "there is no option --headles"},
        {"--headless --until castle", 2, "castle"},
        {"--headless", 2, "--data is missing"},
        {"--size 20", 2, "'20' is no size like 540x960"},
        {"--shot", 2, "--shot needs a value"},
        {"--data /proc/none", 1, "/proc/none can't be written"},
        {emptyData.c_str(), 1, "Without a display, try: ./play --headless"},
    };
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    for (const auto& [arguments, status, expected] : cases) {
        const ProgramRun run = RunProgram("starwatch", arguments);
        EXPECT_EQ(run.Status, status) << arguments;
        EXPECT_NE(run.Output.find(expected), std::string::npos) << run.Output;
    }
}

// Before anything is built.
TEST(Play, KnowsTheOptionsOfTheGame)
{
    const std::string play = Quoted(TOOLS "/../play");
    const ProgramRun help = RunCommand(play + " --help"), misspelt = RunCommand(play + " --headles");
    EXPECT_EQ(help.Status, 0);
    EXPECT_EQ(help.Output, RunProgram("starwatch", "--help").Output);
    EXPECT_EQ(misspelt.Status, 2);
    EXPECT_EQ(misspelt.Output, RunProgram("starwatch", "--headles").Output);
}

// What ./play does, with a shell script in place of the game. It finds the options $DATA and $SERVER.
static ProgramRun RunInPlaceOfGame(const TemporaryFolder& folder, const std::string& script)
{
    const std::filesystem::path programs = folder.Path() / "programs", game = programs / "starwatch";
    std::filesystem::create_directory(programs);
    std::filesystem::create_symlink(ProgramFolder() / "localserver", programs / "localserver");
    Files::Write(game, R"sh(#!/usr/bin/env bash
        while [ "$1" != --server ]; do [ "$1" != --data ] || DATA=$2; shift; done
        SERVER=$2
        )sh" + script);
    std::filesystem::permissions(game, std::filesystem::perms::owner_all);
    const std::filesystem::path output = folder.Path() / "output"; // A pipe would wait for programs that stay behind.
    ProgramRun run = RunCommand(Format("{0} {1} --data {2} >{3}", Quoted(TOOLS "/run"), Quoted(programs),
                                       Quoted(folder.Path() / "data"), Quoted(output)));
    run.Output = Files::Read(output).value_or("");
    return run;
}

TEST(Play, StartsItsServerAgainAtTheSameAddress)
{
    const TemporaryFolder folder;
    const ProgramRun run = RunInPlaceOfGame(folder, R"sh(kill -9 "$(pgrep -P "$PPID" localserver)"
        for _ in {1..600}; do
            curl --noproxy '*' --silent --fail --output /dev/null "${SERVER}server.json" && exit 7
            sleep 0.1
        done)sh");
    EXPECT_EQ(run.Status, 7) << run.Output;
}

TEST(Play, EndsWhenItsGameIsKilledWhileTheServerStartsAgain)
{
    const TemporaryFolder folder;
    const ProgramRun run = RunInPlaceOfGame(folder, R"sh(kill -9 "$(pgrep -P "$PPID" localserver)"
        sleep 0.5
        kill -9 $$)sh");
    EXPECT_EQ(run.Status, 128 + SIGKILL) << run.Output;
}

TEST(Play, LeavesNobodyInTheDataFolderWhenItIsKilled)
{
    const TemporaryFolder folder;
    RunInPlaceOfGame(folder, R"sh(exec 3>"$DATA/lock"; flock 3; kill -9 "$PPID"; exec sleep 60)sh");
    for (const char* const lock : {"data/lock", "data/server/lock"})
        EXPECT_EQ(RunCommand(Format("flock --timeout 20 {0} true", Quoted(folder.Path() / lock))).Status, 0) << lock;
}

TEST(LocalServer, ListsItsOptions)
{
    const ProgramRun run = RunProgram("localserver", "--help");
    EXPECT_EQ(run.Status, 0);
    EXPECT_TRUE(run.Output.starts_with("usage: localserver")) << run.Output;
}

TEST(LocalServer, NamesThePortThatIsTaken)
{
    const TemporaryFolder folder;
    const ContentServer other(folder.Path());
    const ProgramRun run = RunProgram("localserver", Format("--data {0} --web-port {1}", Quoted(folder.Path() / "data"),
                                                            other.Port() - 1)); // The login's port is the next.
    EXPECT_EQ(run.Status, 1);
    EXPECT_TRUE(run.Output.starts_with(Format("port {0} ", other.Port()))) << run.Output;
}

// Whoever copies it, or loses the log beside it, has it whole.
TEST(LocalServer, LeavesASingleDatabaseWhenItIsEnded)
{
    const TemporaryFolder folder;
    const ProgramRun run = RunCommand(Format(R"(bash -c 'exec 3< <(exec "$0/localserver" --data "$1" --tile-source "")
        server=$!; IFS== read -r _ url <&3
        "$0/starwatch" --headless --until lobby --data "$1/data" --server $url; status=$?
        IFS=:/ read -r _ _ _ host port _ <<< $url
        exec 4<> /dev/tcp/$host/$port; printf "GET /ip HTTP/1.1\r\nHost: $host\r\n\r\n" >&4; read -r _ <&4 # Stays open.
        kill $server; wait $server; exit $status' {0} {1})",
                                             Quoted(ProgramFolder()), Quoted(folder.Path())));
    EXPECT_EQ(run.Status, 0) << run.Output;
    EXPECT_TRUE(std::filesystem::exists(folder.Path() / "server.db"));
    EXPECT_FALSE(std::filesystem::exists(folder.Path() / "server.db-wal"));
}
