#include "tests/game/map/gpsd.h"

#include <cmath>
#include <csignal>
#include <ctime>
#include <fcntl.h>
#include <filesystem>
#include <netinet/in.h>
#include <pty.h>
#include <sched.h>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

sockaddr_in Loopback(std::uint16_t port)
{
    return {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
}

std::string FindFreePort()
{
    const int probe = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address = Loopback(0);
    socklen_t size = sizeof(address);
    const bool isBound = bind(probe, reinterpret_cast<sockaddr*>(&address), size) == 0 &&
                         getsockname(probe, reinterpret_cast<sockaddr*>(&address), &size) == 0;
    close(probe);
    if (!isBound)
        throw std::runtime_error("there is no free port");
    return std::to_string(ntohs(address.sin_port));
}

// With its frame and checksum.
std::string Sentence(const std::string& text)
{
    unsigned sum = 0;
    for (const char letter : text)
        sum ^= static_cast<unsigned char>(letter);
    char end[8];
    std::snprintf(end, sizeof(end), "*%02X\r\n", sum);
    return "$" + text + end;
}

} // namespace

Gpsd::Gpsd() : m_Port(FindFreePort())
{
    // AppArmor keeps the installed one from opening a pseudo-terminal, but not a copy.
    std::filesystem::copy_file("/usr/sbin/gpsd", m_Folder.Path() / "gpsd");
    termios raw{};
    cfmakeraw(&raw);
    if (openpty(&m_Terminal, &m_Device, nullptr, &raw, nullptr) != 0)
        throw std::runtime_error("there is no pseudo-terminal");
    m_DeviceName = ttyname(m_Device);
    fchmod(m_Device, 0666); // It gives up root's rights before it opens it.
    fcntl(m_Terminal, F_SETFL, O_NONBLOCK);
    Start();
}

Gpsd::~Gpsd()
{
    Stop();
    close(m_Device);
    close(m_Terminal);
}

void Gpsd::Start()
{
    const std::string program = m_Folder.Path() / "gpsd";
    const char* const arguments[] = {program.c_str(), "-N", "-b", "-S", m_Port.c_str(), m_DeviceName.c_str(), nullptr};
    const char* const environment[] = {"DBUS_SYSTEM_BUS_ADDRESS=unix:path=/nowhere", nullptr};
    m_Process = fork();
    if (m_Process != 0)
        return WaitUntilItListens();
    // It shares positions and the time with other programs, through D-Bus and shared memory: not these ones.
    unshare(geteuid() == 0 ? CLONE_NEWIPC : CLONE_NEWUSER | CLONE_NEWIPC);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    dup2(open("/dev/null", O_WRONLY), STDERR_FILENO);
    execve(program.c_str(), const_cast<char**>(arguments), const_cast<char**>(environment));
    _exit(127);
}

void Gpsd::WaitUntilItListens() const
{
    const sockaddr_in address = Loopback(static_cast<std::uint16_t>(std::stoi(m_Port)));
    for (bool listens = false; !listens; usleep(10'000)) {
        const int probe = socket(AF_INET, SOCK_STREAM, 0);
        listens = connect(probe, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
        close(probe);
        if (!listens && waitpid(m_Process, nullptr, WNOHANG) != 0)
            throw std::runtime_error("gpsd doesn't start");
    }
}

void Gpsd::Stop()
{
    kill(m_Process, SIGKILL);
    waitpid(m_Process, nullptr, 0);
}

void Gpsd::Restart()
{
    Stop();
    Start();
}

void Gpsd::Report(double time, LatLng position, double speed, double course)
{
    const auto seconds = static_cast<std::time_t>(time);
    std::tm utc{};
    gmtime_r(&seconds, &utc);
    char clock[16], date[16], place[64], way[32];
    std::strftime(clock, sizeof(clock), "%H%M%S.00", &utc);
    std::strftime(date, sizeof(date), "%d%m%y", &utc);
    const auto minutes = [](double degrees) { return std::fmod(std::abs(degrees), 1) * 60; };
    std::snprintf(place, sizeof(place), "%02d%08.5f,%c,%03d%08.5f,%c", static_cast<int>(std::abs(position.Lat)),
                  minutes(position.Lat), position.Lat < 0 ? 'S' : 'N', static_cast<int>(std::abs(position.Lng)),
                  minutes(position.Lng), position.Lng < 0 ? 'W' : 'E');
    constexpr double MetresPerSecondInKnot = 0.514444;
    std::snprintf(way, sizeof(way), "%.2f,%.1f", speed / MetresPerSecondInKnot, course);
    const std::string report =
        Sentence("GPGGA," + std::string(clock) + "," + place + ",1,08,1.0,500.0,M,47.0,M,,") +
        (time == NoDate ? ""
                        : Sentence("GPRMC," + std::string(clock) + ",A," + place + "," + way + "," + date + ",,,A"));
    if (write(m_Terminal, report.data(), report.size()) < 0 && errno != EAGAIN) // It's full until gpsd reads it.
        throw std::runtime_error("the pseudo-terminal can't be written");
}
