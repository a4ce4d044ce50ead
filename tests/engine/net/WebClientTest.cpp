/*
 * Runs a WebClient against servers inside the test process and checks what arrives on both sides.
 * The path of a request selects how the server behaves, from a plain answer to a broken or missing
 * one. Replies reach the test while the runtime steps, so the tests step frames until a reply is
 * over, a report has come or a routine has gone on. Later tests cover who gets a report: living
 * owners once, destroyed owners, stopped routines and closed clients not at all.
 */
#include "engine/net/WebClient.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/net/WebServer.h"
#include <chrono>
#include <gmock/gmock.h>
#include <openssl/ssl.h>

using namespace engine;

namespace {

// Picks the reply by the request's path; a path that isn't listed gets status 200 and a body that
// ends with the path itself, so a test can tell which request was answered.
WebServer::Reply AnswerAsThePathSays(const WebServer::Request& request)
{
    if (request.path == "nonsense")
        throw std::runtime_error("what is that?");
    if (request.path == "missing")
        return {.status = 404, .body = "no such thing"};
    if (request.path == "moved")
        return {.status = 302, .headers = {{"Location", "/found"}, {"X-Old", "1"}}, .body = "elsewhere"};
    if (request.path == "circle")
        return {.status = 302, .headers = {{"Location", "/circle"}}};
    if (request.path == "to-a-file")
        return {.status = 302, .headers = {{"Location", "file:///etc/hostname"}}};
    // 500 bytes can't hold a body of 1000, so the reply breaks off however long its headers are.
    if (request.path == "half")
        return {.body = std::string(1000, 'x'), .sentBytes = 500};
    if (request.path == "half-headers")
        return {.sentBytes = 40};
    if (request.path == "no-http")
        return {.sentBytes = 3};
    // Sends nothing and keeps the connection open, so only a time limit, a stop or the closing of
    // the client ends the request.
    if (request.path == "silent")
        return {.sentBytes = 0, .hangsUp = false};
    if (request.path == "stalls")
        return {.body = std::string(1000, 'x'), .sentBytes = 500, .hangsUp = false};
    // The "end" after five million bytes shows that the last part arrived too.
    if (request.path == "large")
        return {.body = std::string(5'000'000, 'x') + "end"};
    // The length 7 is given because the text contains a zero byte, at which a plain C string would
    // stop. The header names an encoding that the client is expected to leave alone, handing over
    // the bytes as they came.
    return {.headers = {{"Content-Encoding", "gzip"}}, .body = std::string("\x1f\x8b\0raw ", 7) + request.path};
}

// Speaks TLS with whoever connects first, and proves who it is with a certificate that it made itself.
class Impostor {
public:
    // Signs the certificate with its own key, valid from now for 3600 seconds, and then opens the
    // port before the thread starts, so GetAddress knows the port as soon as the constructor is
    // done.
    Impostor()
    {
        X509_set_pubkey(m_certificate.get(), m_key.get());
        X509_gmtime_adj(X509_getm_notBefore(m_certificate.get()), 0);
        X509_gmtime_adj(X509_getm_notAfter(m_certificate.get()), 3600);
        X509_sign(m_certificate.get(), m_key.get(), EVP_sha256());
        SSL_CTX_use_certificate(m_context.get(), m_certificate.get());
        SSL_CTX_use_PrivateKey(m_context.get(), m_key.get());
        // Each accepted connection gets a TLS layer on top; the 0 selects the server's side of the
        // handshake.
        BIO_set_accept_bios(m_door.get(), BIO_new_ssl(m_context.get(), 0));
        // The first call only opens the port.
        BIO_do_accept(m_door.get());
        m_thread = std::thread([this] {
            // This second call waits for a client, and BIO_pop then takes the connection off the
            // door, so that it is freed on its own.
            BIO_do_accept(m_door.get());
            const std::unique_ptr<BIO, decltype(&BIO_free_all)> client(BIO_pop(m_door.get()), BIO_free_all);
            char question[1000];
            // The first read also performs the handshake. A client that refuses the certificate
            // makes it fail, and no answer is written.
            if (BIO_read(client.get(), question, sizeof question) > 0)
                BIO_puts(client.get(), "HTTP/1.1 200 Trust me\r\nContent-Length: 0\r\n\r\n");
        });
    }
    // Waits for the thread, which ends only after somebody has connected, so a test that makes an
    // Impostor must also call it. The thread uses the members above, and joining here keeps them
    // alive for it.
    ~Impostor() { m_thread.join(); }

    std::string GetAddress() const { return std::string("https://127.0.0.1:") + BIO_get_accept_port(m_door.get()) + "/"; }

private:
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> m_context{SSL_CTX_new(TLS_server_method()), SSL_CTX_free};
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> m_key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> m_certificate{X509_new(), X509_free};
    std::unique_ptr<BIO, decltype(&BIO_free_all)> m_door{BIO_new_accept("127.0.0.1:0"), BIO_free_all};
    std::thread m_thread;
};

class WebClientTest : public testing::Test {
protected:
    // Steps frames until the predicate holds, or ten seconds have passed.
    template <class Predicate> bool StepUntil(Predicate predicate)
    {
        // Looks only after a step, so at least one frame passes. The pauses of 2 milliseconds give
        // the network time: 5000 of them make the ten seconds.
        for (int i = 0; i < 5000; i++) {
            runtime.Step(1.0 / 60);
            if (predicate())
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return false;
    }

    // Sends a request and steps frames until its reply is over. The reply is returned as a copy,
    // because the pending one ends with this method.
    WebReply Ask(WebRequest request)
    {
        const PendingReply reply = web.Send(std::move(request));
        EXPECT_TRUE(StepUntil([&] { return reply.IsOver(); }));
        return *reply;
    }

    // The order matters: the client is built on the runtime and is destroyed first, while the
    // server and the runtime still exist.
    Runtime runtime;
    WebServer server{AnswerAsThePathSays};
    WebClient web{runtime};
};

TEST_F(WebClientTest, CarriesMethodHeadersAndBodyBothWays)
{
    // The second body has a zero byte in its middle, and the third is a POST with nothing to send.
    const struct {
        WebMethod method;
        const char* name;
        std::string body;
    } CASES[] = {{WebMethod::Get, "GET", ""}, {WebMethod::Post, "POST", std::string("a\0b", 3)}, {WebMethod::Post, "POST", ""},
        {WebMethod::Delete, "DELETE", ""}};
    for (const auto& [method, name, body] : CASES) {
        const WebReply reply = Ask({
            .method = method,
            .url = server.GetAddress() + "stars?of=me",
            .headers = {{"X-Token", "a: b"}, {"X-Empty", ""}, {"User-Agent", "game"}},
            .body = body,
        });
        EXPECT_TRUE(reply.IsSuccess()) << reply.error;
        // 7 bytes before the path and 11 for "stars?of=me" make 18.
        EXPECT_EQ(reply.body, std::string("\x1f\x8b\0raw stars?of=me", 18));
        // Names are found in whatever case they are written, but the start of a name, as in the
        // next line, is not enough.
        EXPECT_EQ(reply.GetHeader("CONTENT-encoding"), "gzip");
        EXPECT_EQ(reply.GetHeader("Content"), "");

        const WebServer::Request request = server.GetRequests().back();
        EXPECT_EQ(request.method, name);
        EXPECT_EQ(request.body, body);
        EXPECT_EQ(request.headers.at("x-token"), "a: b");
        EXPECT_EQ(request.headers.at("x-empty"), "");
        EXPECT_EQ(request.headers.at("user-agent"), "game");
    }
}

TEST_F(WebClientTest, FollowsRedirectsAndReportsTheLastReply)
{
    const WebReply reply = Ask({.url = server.GetAddress() + "moved"});
    EXPECT_EQ(reply.status, 200);
    EXPECT_TRUE(reply.body.ends_with("raw found"));
    // The header belonged to the redirect, and only the last reply's headers are kept.
    EXPECT_EQ(reply.GetHeader("X-Old"), "");
}

// Each round makes two hops: the sender first redirects to its own "/away", and from there to the
// other server. So one request shows both what a redirect keeps on the same host and what it drops
// on the way to another.
TEST_F(WebClientTest, TellsAnotherHostNothing)
{
    const WebServer other(AnswerAsThePathSays);
    for (const int status : {302, 307}) {
        const WebServer sender([&](const WebServer::Request& request) {
            return WebServer::Reply{.status = status, .headers = {{"Location", request.path == "away" ? other.GetAddress() : "/away"}}};
        });
        const WebReply reply = Ask({.method = WebMethod::Post, .url = sender.GetAddress(), .headers = {{"X-Token", "secret"}}, .body = "save"});
        EXPECT_TRUE(reply.IsSuccess()) << reply.error;
        // The same host still gets what it asks for.
        EXPECT_EQ(sender.GetRequests().back().headers.at("x-token"), "secret");
        // After a 302 the POST goes on without its body, while a 307 keeps it. The other host gets
        // a GET without body or token in both cases.
        EXPECT_EQ(sender.GetRequests().back().body, status == 307 ? "save" : "");
        const WebServer::Request request = other.GetRequests().back();
        EXPECT_EQ(request.method, "GET");
        EXPECT_EQ(request.body, "");
        EXPECT_FALSE(request.headers.contains("x-token"));
    }
}

TEST_F(WebClientTest, FailuresAreValues)
{
    // A 404 is a whole reply: it is no success, but its status and body are kept. The cases below
    // have no usable reply and give status 0, an empty body and an error text.
    const WebReply missing = Ask({.url = server.GetAddress() + "missing"});
    EXPECT_FALSE(missing.IsSuccess());
    EXPECT_EQ(missing.status, 404);
    EXPECT_EQ(missing.body, "no such thing");

    std::string refusing;
    {
        // Takes a free port and gives it up again at the end of the block, which leaves an address
        // where nobody listens.
        const WebServer gone(AnswerAsThePathSays);
        refusing = gone.GetAddress();
    }
    // The request to "large" permits 1000 bytes of more than five million. The last case would add
    // a second header line if its line break were sent as it is.
    const std::pair<const char*, WebRequest> CASES[] = {
        {"refused connection", {.url = refusing}},
        {"no address", {.url = ""}},
        {"another protocol", {.url = "file:///etc/hostname"}},
        {"redirected to another protocol", {.url = server.GetAddress() + "to-a-file"}},
        {"redirected in a circle", {.url = server.GetAddress() + "circle"}},
        {"broken off", {.url = server.GetAddress() + "half"}},
        {"broken off among the headers", {.url = server.GetAddress() + "half-headers"}},
        {"not HTTP", {.url = server.GetAddress() + "no-http"}},
        {"no answer in time", {.url = server.GetAddress() + "silent", .seconds = 0.1}},
        {"not whole in time", {.url = server.GetAddress() + "stalls", .seconds = 0.1}},
        {"too long", {.url = server.GetAddress() + "large", .mostBytes = 1000}},
        {"smuggled header", {.url = server.GetAddress(), .headers = {{"A", "b\r\nX-Token: stolen"}}}},
    };
    for (const auto& [fault, request] : CASES) {
        const WebReply reply = Ask(request);
        EXPECT_FALSE(reply.IsSuccess()) << fault;
        EXPECT_EQ(reply.status, 0) << fault;
        EXPECT_EQ(reply.body, "") << fault;
        EXPECT_NE(reply.error, "") << fault;
    }
}

TEST_F(WebClientTest, TheServerOutlivesRequestsThatMakeNoSense)
{
    // An exception's text becomes the body of the reply. The second request, whose length is no
    // number, gets a 500 from the same server and so shows that it still runs.
    EXPECT_EQ(Ask({.url = server.GetAddress() + "nonsense"}).body, "what is that?");
    EXPECT_EQ(Ask({.url = server.GetAddress(), .headers = {{"Content-Length", "much"}}}).status, 500);
}

TEST_F(WebClientTest, TrustsNobodyWithoutAProperCertificate)
{
    const Impostor impostor;
    const WebReply reply = Ask({.url = impostor.GetAddress(), .headers = {{"X-Token", "secret"}}});
    // The impostor would answer with status 200, so 0 shows that the client broke off before it
    // took a reply.
    EXPECT_EQ(reply.status, 0);
    EXPECT_THAT(reply.error, testing::HasSubstr("certificate"));
}

// Twenty requests are under way together. One is large, one report throws, and one report sends
// another request; none of this may lose or repeat a report.
TEST_F(WebClientTest, ReportsEachOfManyRequestsOnceInALaterFrame)
{
    const LogCapture log;
    const Object owner;
    std::vector<int> reports(20);
    int second = 0;
    for (int i = 0; i < 20; i++)
        web.Send(owner, {.url = server.GetAddress() + (i == 7 ? "large" : std::to_string(i))}, [&, i](const WebReply& reply) {
            EXPECT_TRUE(reply.body.ends_with(i == 7 ? "xend" : "raw " + std::to_string(i)));
            reports[i]++;
            if (i == 3)
                throw std::runtime_error("a careless caller");
            if (i == 4)
                web.Send(owner, {.url = server.GetAddress()}, [&](const WebReply&) { second++; });
        });
    // No frame has been stepped yet, so nothing may have been reported, even if replies have
    // already come.
    EXPECT_EQ(reports, std::vector<int>(20));
    EXPECT_TRUE(StepUntil([&] { return second == 1 && reports[7] == 1; }));
    // Further frames would bring to light a report that comes twice.
    for (int i = 0; i < 20; i++)
        runtime.Step(1.0 / 60);
    EXPECT_EQ(reports, std::vector<int>(20, 1));
    EXPECT_EQ(second, 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "a careless caller"));
}

// One owner dies before its reply, another one during the frame in which its reply is due. The
// living owner's request has to be sent before that of the late one, as its report is what
// destroys the late one.
TEST_F(WebClientTest, NothingIsReportedToTheDead)
{
    auto early = std::make_unique<Object>();
    auto late = std::make_unique<Object>();
    const Object living;
    bool lived = false;
    web.Send(*early, {.url = server.GetAddress() + "silent"}, [](const WebReply&) { FAIL(); });
    web.Send(living, {.url = server.GetAddress()}, [&](const WebReply&) { late = nullptr, lived = true; });
    web.Send(*late, {.url = server.GetAddress()}, [](const WebReply&) { FAIL(); });
    early = nullptr;
    // Both replies have come when the next frame begins, and the first one's report destroys the second one's owner.
    while (server.GetRequests().size() < 3)
        std::this_thread::yield();
    // The server having the requests doesn't mean that its replies have arrived, hence the pause.
    // No frame is stepped meanwhile, so nothing is reported yet.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(StepUntil([&] { return lived; }));
    for (int i = 0; i < 20; i++)
        runtime.Step(1.0 / 60);
}

// The address is taken by value because the routine goes on after the call has returned, when a
// temporary string would be gone. The client and the answer are references and must outlive the
// routine.
Routine CoAsk(WebClient& web, std::string address, std::string& answer)
{
    PendingReply reply = web.Send({.url = address});
    co_await reply;
    answer = reply->IsSuccess() ? reply->body : reply->error;
}

TEST_F(WebClientTest, RoutinesWaitForTheirReplies)
{
    std::string answer;
    std::string none;
    runtime.GetRoutines().Begin(CoAsk(web, server.GetAddress() + "stars", answer));
    RoutineHandle stopped = runtime.GetRoutines().Begin(CoAsk(web, server.GetAddress() + "silent", none));
    EXPECT_TRUE(StepUntil([&] { return answer.ends_with("stars"); }));
    // The request is still open here. A stopped routine must not write its answer any more.
    stopped.Stop();
    runtime.Step(1.0 / 60);
    EXPECT_EQ(none, "");
}

TEST_F(WebClientTest, ClosesWithRequestsUnderWay)
{
    const Object owner;
    auto closing = std::make_unique<WebClient>(runtime);
    closing->Send(owner, {.url = server.GetAddress() + "silent"}, [](const WebReply&) { FAIL(); });
    // Waits until the server has the request, so that the client is closed in the middle of it and
    // not before it was sent.
    while (server.GetRequests().empty())
        std::this_thread::yield();
    closing = nullptr;
    // A report left behind by the closed client would come in this frame and fail the test.
    runtime.Step(1.0 / 60);
}

}
