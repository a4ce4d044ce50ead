/*
 * Lets other processes on the machine run debugging commands through a Unix socket, one command a
 * line. The constructor opens the socket and hooks Tick into the Services phase, where it accepts
 * a client, reads what has come, executes complete lines and sends the answers. All sockets are
 * non-blocking, so the game never waits for a client; unfinished input and unsent output stay in
 * the Client until the next tick.
 */
#include "tools/console/RemoteConsole.h"
#include "engine/Stage.h"
#include <array>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <stdexcept>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

namespace zarn {

namespace {

constexpr std::size_t LONGEST_LINE = 4096;

// An answer that has not come yet is no end of the connection.
bool IsWaiting() { return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR; }

}

RemoteConsole::RemoteConsole(engine::Stage& stage, std::string socketFile)
    : m_debugging(stage)
    , m_socketFile(std::move(socketFile))
{
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    // A name of exactly that size is refused too, since the zero after it needs a place. The
    // address is zeroed above, so copying the name is enough.
    if (m_socketFile.size() >= sizeof(address.sun_path))
        throw std::runtime_error("the console's file has too long a name: " + m_socketFile);
    m_socketFile.copy(address.sun_path, m_socketFile.size());
    // One is left over when the game was killed. Anything else stays.
    struct stat old { };
    // The old socket must go because bind fails on an existing name. lstat does not follow links,
    // so a link to a socket stays.
    if (lstat(m_socketFile.c_str(), &old) == 0 && S_ISSOCK(old.st_mode))
        unlink(m_socketFile.c_str());
    m_listener = socket(AF_UNIX, SOCK_STREAM, 0);
    // Nobody can connect before it listens, and by then the file is private.
    if (m_listener < 0 || bind(m_listener, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0
        || chmod(m_socketFile.c_str(), S_IRUSR | S_IWUSR) != 0 || fcntl(m_listener, F_SETFL, O_NONBLOCK) != 0 || listen(m_listener, 1) != 0) {
        // Read before close, which may change errno. The destructor does not run when a
        // constructor throws, hence the closing by hand.
        const std::string reason = std::strerror(errno);
        if (m_listener >= 0)
            close(m_listener);
        throw std::runtime_error("the console cannot listen at " + m_socketFile + ": " + reason);
    }
    m_ticking = stage.GetRuntime().Listen(engine::Phase::Services, [this] { Tick(); });
}

RemoteConsole::~RemoteConsole()
{
    for (const Client& client : m_clients)
        close(client.socket);
    close(m_listener);
    unlink(m_socketFile.c_str());
}

void RemoteConsole::Tick()
{
    Accept();
    std::erase_if(m_clients, [this](Client& client) {
        if (Serve(client))
            return false;
        close(client.socket);
        return true;
    });
}

void RemoteConsole::Accept()
{
    // Takes one client a tick; others wait for the next ones.
    const int socket = accept(m_listener, nullptr, nullptr);
    if (socket < 0)
        return;
    // On Linux an accepted socket does not inherit this flag from the listener, and without it
    // recv would stop the game.
    fcntl(socket, F_SETFL, O_NONBLOCK);
    m_clients.push_back({.socket = socket});
}

bool RemoteConsole::Serve(Client& client) const
{
    std::array<char, LONGEST_LINE> buffer;
    const ssize_t count = recv(client.socket, buffer.data(), buffer.size(), 0);
    // Zero bytes mean that the client has closed its side.
    if (count == 0 || (count < 0 && !IsWaiting()))
        return false;
    client.received.append(buffer.data(), static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
    // "he" in one tick and "lp\n" in the next execute "help" once; several lines that arrive
    // together all run in this tick.
    for (std::size_t end; (end = client.received.find('\n')) != std::string::npos; client.received.erase(0, end + 1))
        m_debugging.Execute(std::string_view(client.received).substr(0, end), [&](const std::string& line) { client.toSend += line + "\n"; });
    // Only an unfinished line is left by now. One above 4,096 characters costs the client its
    // connection, which bounds what is kept.
    if (client.received.size() > LONGEST_LINE)
        return false;
    // Without MSG_NOSIGNAL, writing to a client that has gone would raise SIGPIPE, which ends the
    // process by default.
    const ssize_t sent = send(client.socket, client.toSend.data(), client.toSend.size(), MSG_NOSIGNAL);
    if (sent < 0 && !IsWaiting())
        return false;
    // The socket may take only part of the text, so just that part is removed.
    client.toSend.erase(0, static_cast<std::size_t>(std::max<ssize_t>(sent, 0)));
    return true;
}

}
