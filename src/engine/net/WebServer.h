#pragma once
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {

// A small HTTP server inside this process, for tests and for trying out what needs a server. It answers each request, on a thread of its
// own, as its owner says:
//
//     WebServer server([](const WebServer::Request& request) { return WebServer::Reply{.body = "you asked for " + request.path}; });
//     web.Send({.url = server.GetAddress() + "stars"});
class WebServer {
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
        // Whether it then hangs up, or leaves the client waiting until that gives up.
        bool hangsUp = true;
    };

    using Answer = std::function<Reply(const Request&)>;

    explicit WebServer(Answer answer);
    WebServer(const WebServer&) = delete;
    WebServer& operator=(const WebServer&) = delete;
    ~WebServer();

    const std::string& GetAddress() const { return m_address; }
    // The newest thousand.
    std::vector<Request> GetRequests() const;

private:
    struct Connection {
        int socket = 0;
        bool isDone = false;
        std::thread thread{};
    };

    void Accept();
    void Serve(int client);
    // Waits for each of them.
    static void End(std::list<Connection>& connections);
    void Remember(const Request& request);

    const Answer m_answer;
    int m_socket;
    std::string m_address;
    mutable std::mutex m_mutex;
    std::vector<Request> m_requests;
    std::list<Connection> m_connections;
    std::thread m_acceptor;
};

}
