/*
 * Listens on a loopback port and serves one request per connection: read it, record it, ask the
 * test's function for a reply, and send as much of that as the reply permits. The accepting thread
 * fills the list of connections, and the destructor walks that list only after joining it. Client
 * sockets stay open until then, which is how a reply can leave its client waiting.
 */
#pragma once
#include <algorithm>
#include <arpa/inet.h>
#include <functional>
#include <map>
#include <mutex>
#include <netinet/in.h>
#include <stdexcept>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

// A small HTTP server inside the test process. It answers each request, on a thread of its own, as the test says:
//
//     TestServer server([](const TestServer::Request& request) { return TestServer::Reply{.body = "you asked for " + request.path}; });
//     web.Send({.url = server.GetAddress() + "stars"});
class TestServer {
public:
    struct Request {
        std::string method{};
        // Without the server's address: "stars?of=me".
        std::string path{};
        // The names are in lower case.
        std::map<std::string, std::string> headers{};
        std::string body{};
    };

    struct Reply {
        int status = 200;
        std::map<std::string, std::string> headers{};
        std::string body{};
        // How much of the reply is sent before the server falls silent.
        std::size_t sentBytes = std::string::npos;
        // Whether it then hangs up, or leaves the client waiting.
        bool hangsUp = true;
    };

    using Answer = std::function<Reply(const Request&)>;

    // The socket listens before the constructor returns, so a client may connect at once. The
    // answer is called without a lock from the connections' threads, so it has to bear several
    // calls at a time.
    explicit TestServer(Answer answer)
        : m_answer(std::move(answer))
        , m_socket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        // The port in the address is still 0, which lets the system pick a free one; getsockname
        // then reads back which it was.
        if (bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) || listen(m_socket, 64)
            || getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size))
            throw std::runtime_error("the test server found no port");
        m_address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        // Started last, because the thread uses the members set up above.
        m_acceptor = std::thread([this] { Accept(); });
    }
    TestServer(const TestServer&) = delete;
    TestServer& operator=(const TestServer&) = delete;

    ~TestServer()
    {
        // This makes the waiting accept fail and so ends the loop in Accept. Joining next ensures
        // that no connection is added during the walk below.
        shutdown(m_socket, SHUT_RDWR);
        m_acceptor.join();
        for (Connection& connection : m_connections) {
            // Wakes a thread that still waits in recv or send. The socket is closed only after the
            // join, so its number can't be given to something else while the thread uses it.
            shutdown(connection.socket, SHUT_RDWR);
            connection.thread.join();
            close(connection.socket);
        }
        close(m_socket);
    }

    const std::string& GetAddress() const { return m_address; }

    // Hands out a copy, since connections may add requests while the test looks at them.
    std::vector<Request> GetRequests() const
    {
        const std::lock_guard lock(m_mutex);
        return m_requests;
    }

private:
    struct Connection {
        int socket = 0;
        std::thread thread{};
    };

    void Accept()
    {
        for (int client = accept(m_socket, nullptr, nullptr); client >= 0; client = accept(m_socket, nullptr, nullptr))
            m_connections.push_back({client, std::thread([this, client] { Serve(client); })});
    }

    void Serve(int client)
    {
        Request request;
        if (!Read(client, request))
            return;
        {
            // Recorded before the answer goes out, so a client that has its reply finds its
            // request in GetRequests.
            const std::lock_guard lock(m_mutex);
            m_requests.push_back(request);
        }
        const Reply reply = m_answer(request);
        const std::string text = Write(reply).substr(0, reply.sentBytes);
        for (std::size_t sent = 0; sent < text.size();) {
            // send may take only a part, hence the loop. Without MSG_NOSIGNAL a client that has
            // left would end the whole process with SIGPIPE.
            const ssize_t count = send(client, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
            if (count <= 0)
                return;
            sent += static_cast<std::size_t>(count);
        }
        // Only shuts down; the destructor still needs the socket's number and closes it.
        if (reply.hangsUp)
            shutdown(client, SHUT_RDWR);
    }

    static bool Read(int client, Request& request)
    {
        std::string text;
        std::size_t headEnd = std::string::npos;
        while ((headEnd = text.find("\r\n\r\n")) == std::string::npos)
            if (!ReadMore(client, text))
                return false;

        const std::size_t firstEnd = text.find("\r\n");
        // Skips the space and the slash: in "GET /stars HTTP/1.1" the space is at 3 and the path
        // begins at 5.
        const std::size_t path = text.find(' ') + 2;
        request.method = text.substr(0, path - 2);
        request.path = text.substr(path, text.find(' ', path) - path);
        // The last header's line break starts at headEnd, so the walk stops at headEnd + 2. A
        // request without headers starts there and skips the loop.
        for (std::size_t line = firstEnd + 2; line < headEnd + 2;) {
            const std::size_t end = text.find("\r\n", line);
            const std::size_t colon = text.find(':', line);
            const std::size_t value = std::min(text.find_first_not_of(' ', colon + 1), end);
            std::string name = text.substr(line, colon - line);
            std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
            request.headers[name] = text.substr(value, end - value);
            line = end + 2;
        }

        // Part of the body may have come along with the head. Without a Content-Length nothing
        // more is read.
        request.body = text.substr(headEnd + 4);
        const auto length = request.headers.find("content-length");
        while (length != request.headers.end() && request.body.size() < std::stoul(length->second))
            if (!ReadMore(client, request.body))
                return false;
        return true;
    }

    static bool ReadMore(int client, std::string& text)
    {
        char buffer[65536];
        const ssize_t count = recv(client, buffer, sizeof buffer, 0);
        if (count > 0)
            text.append(buffer, static_cast<std::size_t>(count));
        // Zero means that the client hung up, a negative count that receiving failed; both end the
        // reading.
        return count > 0;
    }

    static std::string Write(const Reply& reply)
    {
        // The length is that of the whole body, even if Serve cuts the text afterwards, so the
        // client can tell that something is missing.
        std::string text = "HTTP/1.1 " + std::to_string(reply.status)
            + " Said so\r\nConnection: close\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n";
        for (const auto& [name, value] : reply.headers)
            text += name + ": " + value + "\r\n";
        return text + "\r\n" + reply.body;
    }

    Answer m_answer;
    int m_socket;
    std::string m_address;
    std::vector<Connection> m_connections;
    // Guards m_requests and nothing else.
    mutable std::mutex m_mutex;
    std::vector<Request> m_requests;
    std::thread m_acceptor;
};
