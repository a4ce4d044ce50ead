/*
 * Serves HTTP on a loopback port: one thread accepts clients, and each client gets a thread that
 * reads one request, remembers it, asks m_answer for the reply and sends that. Answers may
 * therefore run at the same time. The mutex guards the remembered requests and the isDone flags,
 * while the list of connections is changed by the accepting thread alone until the destructor has
 * joined it.
 */
#include "engine/net/WebServer.h"
#include <algorithm>
#include <arpa/inet.h>
#include <netinet/in.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {

namespace {

bool ReadMore(int client, std::string& text)
{
    char buffer[65536];
    const ssize_t count = recv(client, buffer, sizeof buffer, 0);
    // Zero means that the client has closed its side, a negative count that receiving failed; both
    // end the reading.
    if (count > 0)
        text.append(buffer, static_cast<std::size_t>(count));
    return count > 0;
}

void ReadHeaders(const std::string& text, std::size_t begin, std::size_t end, WebServer::Request& request)
{
    for (std::size_t line = begin; line < end;) {
        const std::size_t lineEnd = text.find("\r\n", line);
        const std::size_t colon = text.find(':', line);
        // An empty value ends up at lineEnd and is kept as an empty text.
        const std::size_t value = std::min(text.find_first_not_of(' ', colon + 1), lineEnd);
        std::string name = text.substr(line, colon - line);
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
        // When a name comes twice, the last value stays.
        request.headers[name] = text.substr(value, lineEnd - value);
        line = lineEnd + 2;
    }
}

bool Read(int client, WebServer::Request& request)
{
    std::string text;
    std::size_t headEnd = std::string::npos;
    while ((headEnd = text.find("\r\n\r\n")) == std::string::npos)
        if (!ReadMore(client, text))
            return false;
    // In "GET /stars HTTP/1.1" the first space is at 3, so path is 5, just behind the slash: the
    // method is "GET" and the path "stars".
    const std::size_t path = text.find(' ') + 2;
    request.method = text.substr(0, path - 2);
    request.path = text.substr(path, text.find(' ', path) - path);
    ReadHeaders(text, text.find("\r\n") + 2, headEnd + 2, request);

    // The last read may have brought the beginning of the body along, so only the rest is awaited
    // below.
    request.body = text.substr(headEnd + 4);
    const auto length = request.headers.find("content-length");
    // A length that doesn't start with a number makes stoul throw, which Serve turns into a reply
    // with status 500.
    while (length != request.headers.end() && request.body.size() < std::stoul(length->second))
        if (!ReadMore(client, request.body))
            return false;
    return true;
}

std::string Write(const WebServer::Reply& reply)
{
    // The length is that of the whole body even when Serve sends less, so the client can tell that
    // something is lacking.
    std::string text = "HTTP/1.1 " + std::to_string(reply.status)
        + " Said so\r\nConnection: close\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n";
    for (const auto& [name, value] : reply.headers)
        text += name + ": " + value + "\r\n";
    return text + "\r\n" + reply.body;
}

}

WebServer::WebServer(Answer answer)
    : m_answer(std::move(answer))
    , m_socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    // Nobody outside of this machine reaches it.
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still zero, so bind picks a free one, and getsockname writes it back into
    // address.
    if (bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) || listen(m_socket, 64)
        || getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size))
        throw std::runtime_error("the web server found no port");
    m_address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    m_acceptor = std::thread([this] { Accept(); });
}

WebServer::~WebServer()
{
    // Makes the waiting accept4 fail, which ends the loop in Accept. Once that thread is joined,
    // no connection can be added any more.
    shutdown(m_socket, SHUT_RDWR);
    m_acceptor.join();
    // Wakes threads that still wait for their clients; otherwise the joins in End could last as
    // long as a client likes.
    for (const Connection& connection : m_connections)
        shutdown(connection.socket, SHUT_RDWR);
    End(m_connections);
    close(m_socket);
}

std::vector<WebServer::Request> WebServer::GetRequests() const
{
    const std::lock_guard lock(m_mutex);
    return m_requests;
}

void WebServer::Remember(const Request& request)
{
    constexpr std::size_t MOST = 1000;
    const std::lock_guard lock(m_mutex);
    if (m_requests.size() == MOST)
        m_requests.erase(m_requests.begin());
    m_requests.push_back(request);
}

void WebServer::Accept()
{
    for (int client = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC); client >= 0; client = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC)) {
        std::list<Connection> ended;
        {
            const std::lock_guard lock(m_mutex);
            // The iterator steps on before its element is spliced, since it would otherwise go on
            // in the other list.
            for (auto each = m_connections.begin(); each != m_connections.end();)
                if (const auto connection = each++; connection->isDone)
                    ended.splice(ended.end(), m_connections, connection);
        }
        End(ended);
        // A list never moves its elements, so the thread's reference holds while other connections
        // come and go.
        Connection& connection = m_connections.emplace_back(Connection{.socket = client});
        connection.thread = std::thread([this, &connection] {
            Serve(connection.socket);
            const std::lock_guard lock(m_mutex);
            connection.isDone = true;
        });
    }
}

void WebServer::End(std::list<Connection>& connections)
{
    for (Connection& connection : connections) {
        connection.thread.join();
        // Closed only after the join, so that the system can't give the number to another socket
        // while the thread uses it.
        close(connection.socket);
    }
}

void WebServer::Serve(int client)
{
    Reply reply;
    try {
        Request request;
        if (!Read(client, request))
            return;
        Remember(request);
        reply = m_answer(request);
    } catch (const std::exception& error) {
        // Any program of this machine may ask for anything.
        reply = {.status = 500, .body = error.what()};
    }
    // The count starts at the status line, so a small sentBytes cuts even the headers short.
    const std::string text = Write(reply).substr(0, reply.sentBytes);
    for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t count = send(client, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
        if (count <= 0)
            return;
        sent += static_cast<std::size_t>(count);
    }
    std::string ignored;
    // Without hangsUp, the thread stays here and drops what comes until the client closes or the
    // destructor shuts the socket down.
    while (!reply.hangsUp && ReadMore(client, ignored)) { }
    shutdown(client, SHUT_RDWR);
}

}
