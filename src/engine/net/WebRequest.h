#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

enum class WebMethod { Get, Post, Delete };

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

// What is asked of a server. Only http and https addresses are followed, and certificates are checked.
struct WebRequest {
    WebMethod method = WebMethod::Get;
    std::string url{};
    WebHeaders headers{};
    // Sent with a Post.
    std::string body{};
    // For the whole exchange, from looking up the host to the last byte, in real time.
    double seconds = 30;
    // A longer reply counts as a failure, so that no server can fill the device's memory.
    std::size_t mostBytes = std::size_t(256) << 20;
};

// What became of a request. When no whole reply came, the error says why, and the rest is empty.
struct WebReply {
    int status = 0;
    WebHeaders headers{};
    // As it was sent: a compressed body is still compressed.
    std::string body{};
    std::string error{};

    bool IsSuccess() const { return status >= 200 && status < 300; }
    // Header names are the same in any case; one that is missing reads as empty.
    std::string_view GetHeader(std::string_view name) const;
};

}
