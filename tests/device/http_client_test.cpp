/*
 * Runs WebRequest, which fetches a whole text in the background, and HttpStream, which the caller
 * opens and reads piece by piece, against a small server inside the test. Each test gives the
 * server a handler that plays one situation, such as a redirect, a resumed download, a broken
 * connection or a slow reader. A WebRequest keeps its failure as a message to be read once it is
 * done, whereas a stream throws HttpError from Open or Read.
 */
#include "platform/device/http_client.h"

#include <openssl/ssl.h>
#include <openssl/x509.h>

#include <chrono>

#include "tests/device/folder.h"
#include "tests/device/web_server.h"
#include "tests/until.h"

using namespace std::chrono_literals;
using HttpClient = FolderTest;

static std::string Ok(const std::string& body) {
  return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}
// The assertion leaves this helper alone, so after a timeout the calling test still goes on to its
// own checks.
static void WaitFor(const Ref<Operation>& operation) {
  ASSERT_TRUE(Comes([&] { return operation->IsDone(); }));
}

TEST_F(HttpClient, FetchesSmallFiles) {
  WebServer server([&](WebServer::Connection& client) {
    if (client.Asks("GET /list?1 ")) client.Send(Ok("红"));
    // The body "gone" belongs to the redirect and must not turn up in the text of the final
    // answer.
    if (client.Asks("GET /moved "))
      client.Send("HTTP/1.1 302 Found\r\nContent-Length: 4\r\nLocation: /list?1\r\n\r\ngone");
    // A file address works if the caller asks for it, but a web server may not redirect to one.
    if (client.Asks("GET /trap ")) client.Send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n");
    if (client.Asks("GET /none ")) client.Send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nhtml");
    if (client.Asks("GET /cut ")) client.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
  });
  // The name contains both a space and a literal "%20", so the path has to be used as it stands,
  // without decoding.
  Files::Write(folder + "/a b%20c.json", "{}");
  // The error is a part of the expected message, and an empty one means success. "rotocol" lacks
  // its first letter to match either case.
  struct {
    std::string address, text, error;
  } cases[] = {{server.Address("/list?1"), "红", ""}, {server.Address("/moved"), "红", ""},
      {server.Address("/trap"), "", "Protocol"}, {server.Address("/none"), "", "404"},
      {server.Address("/cut"), "", "remaining"}, {"file://" + folder + "/a b%20c.json", "{}", ""},
      {"file://" + folder + "/none", "", "No such file"}, {"ftp://" + server.host + "/list", "", "rotocol"},
      {"nonsense address", "", "URL"}};
  for (auto& [address, text, error] : cases) {
    Ref<WebRequest> request = WebRequest::Get(address);
    WaitFor(request);
    EXPECT_EQ(request->Text(), text) << address;
    EXPECT_EQ(request->Failed(), !error.empty()) << address;
    EXPECT_NE(request->Error().find(error), std::string::npos) << request->Error();
  }
}

// Read returns 0 at the proper end; a connection that breaks early throws instead, so a partial
// text isn't returned.
static std::string ReadAll(HttpStream& stream) {
  std::string all, piece(70000, 0);
  while (size_t count = stream.Read(piece.data(), piece.size())) all.append(piece, 0, count);
  return all;
}

TEST_F(HttpClient, ResumesADownload) {
  std::string file;
  // Numbers that count up make the content differ from place to place, so a part taken from the
  // wrong offset is noticed.
  for (int i = 0; file.size() < 3'000'000; ++i) file += std::to_string(i) + ' ';
  WebServer server([&](WebServer::Connection& client) {
    size_t from = 0, range = client.request.find("Range: bytes=");
    // The searched text has 13 characters, and stoul stops at the dash: "bytes=1000-" gives 1000.
    if (range != std::string::npos) from = std::stoul(client.request.substr(range + 13));
    if (client.Asks("GET /plain")) from = 0;  // here the server ignores ranges
    if (from >= file.size()) return client.Send("HTTP/1.1 416 Range Not Satisfiable\r\nContent-Length: 0\r\n\r\n");
    if (!from) return client.Send(Ok(file));
    std::string size = std::to_string(file.size()), part = std::to_string(from) + "-" + size + "/" + size;
    client.Send("HTTP/1.1 206 Partial Content\r\nContent-Range: bytes " + part +
        "\r\nContent-Length: " + std::to_string(file.size() - from) + "\r\n\r\n" + file.substr(from));
  });
  // The first byte is where the answer really begins. "/plain" is asked for 1000 and sends
  // everything from 0, so a caller must look at FirstByte before appending to what it has.
  struct {
    std::string path;
    int64_t offset, first;
  } cases[] = {{"/file", 0, 0}, {"/file", 1000, 1000}, {"/plain", 1000, 0}};
  for (auto& [path, offset, first] : cases) {
    HttpStream stream(server.Address(path), offset);
    stream.Open();
    EXPECT_EQ(stream.FirstByte(), first);
    EXPECT_EQ(stream.ContentLength(), int64_t(file.size()) - first);
    // Compared inside EXPECT_TRUE, which keeps megabytes of text out of a failure message.
    EXPECT_TRUE(ReadAll(stream) == file.substr(first)) << path << offset;
  }
  // An offset equal to the size leaves nothing to send. The server answers 416, and the caller can
  // recognise that by the status in the error.
  HttpStream whole(server.Address("/file"), int64_t(file.size()));
  try {
    whole.Open();
    ADD_FAILURE() << "opened";
  } catch (const HttpError& error) { EXPECT_EQ(error.status, 416); }
}

TEST_F(HttpClient, ACutConnectionIsNoEnd) {
  WebServer server(
      [](WebServer::Connection& client) { client.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"); });
  HttpStream stream(server.Address("/"));
  stream.Open();
  char buffer[100];
  // The four bytes that did arrive are handed out first. After that each Read throws, since a 0
  // would look like a complete download.
  EXPECT_EQ(stream.Read(buffer, sizeof buffer), 4u);
  EXPECT_THROW(stream.Read(buffer, sizeof buffer), HttpError);
  EXPECT_THROW(stream.Read(buffer, sizeof buffer), HttpError);
}

TEST_F(HttpClient, SendsForAsLongAsTheLineTakesBytes) {
  const std::string recording(2'000'000, 'x');
  size_t arrived = 0;
  WebServer server([&](WebServer::Connection& client) {
    // A small receive buffer makes the sender wait for the reader, instead of leaving most of the
    // recording in the system's buffers at once.
    const int room = 64 << 10;
    setsockopt(client.socket, SOL_SOCKET, SO_RCVBUF, &room, sizeof room);
    std::string piece(50'000, 0);
    while (arrived < recording.size()) {
      const ssize_t count = recv(client.socket, piece.data(), piece.size(), 0);
      if (count <= 0) return;
      arrived += size_t(count);
      // A piece of 50,000 bytes costs 50 ms, so all 2,000,000 take at least two seconds. That is
      // longer than both limits of one second set below, and the request must still succeed
      // because bytes keep moving.
      std::this_thread::sleep_for(count * 1us);  // one megabyte per second
    }
    client.Send(Ok("thanks"));
  });
  // The patience is shared by all streams, so the old value is kept and put back once the request
  // is done.
  const auto patience = std::exchange(HttpStream::patience, 1s);
  Ref<WebRequest> request = WebRequest::Post(server.Address("/"), recording, {}, {.seconds = 1});
  WaitFor(request);
  HttpStream::patience = patience;
  EXPECT_EQ(request->Text(), "thanks") << request->Error() << " after " << arrived << " bytes";
}

TEST_F(HttpClient, AnAbortEndsTheWaiting) {
  WebServer server([](WebServer::Connection& client) { client.WaitForEnd(); });
  HttpStream stream(server.Address("/"));
  std::thread aborting([&] {
    // Gives Open time to get into its wait for an answer, which this server doesn't send.
    std::this_thread::sleep_for(50ms);
    stream.Abort();
  });
  auto start = std::chrono::steady_clock::now();
  EXPECT_THROW(stream.Open(), HttpError);
  EXPECT_LT(std::chrono::steady_clock::now() - start, 5s);
  // A thread that is destroyed without being joined ends the process, and this one uses the
  // stream.
  aborting.join();
}

TEST_F(HttpClient, RefusesAServerThatCannotProveWhoItIs) {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* certificate = X509_new();  // signed by itself only
  // Valid from now for an hour, so the dates can't be the reason for the refusal.
  X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  X509_NAME_add_entry_by_txt(
      X509_get_subject_name(certificate), "CN", MBSTRING_ASC, (const uint8_t*)"local", -1, -1, 0);
  X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
  // Signed last, because the signature covers the fields set above.
  X509_sign(certificate, key, EVP_sha256());
  SSL_CTX* context = SSL_CTX_new(TLS_server_method());
  SSL_CTX_use_certificate(context, certificate);
  SSL_CTX_use_PrivateKey(context, key);
  {
    // The inner block ends the server before the context that its handler uses is freed.
    WebServer server([&](WebServer::Connection& client) {
      SSL* secure = SSL_new(context);
      SSL_set_fd(secure, client.socket);
      // The text is sent only after a completed handshake, so a client that accepted the
      // certificate would receive "secret" and fail the check below.
      if (SSL_accept(secure) == 1) SSL_write(secure, Ok("secret").data(), int(Ok("secret").size()));
      SSL_free(secure);
    }, WebServer::Head::Ignore);
    Ref<WebRequest> request = WebRequest::Get("https://" + server.host + "/");
    WaitFor(request);
    EXPECT_EQ(request->Text(), "");
    EXPECT_NE(request->Error().find("certificate"), std::string::npos) << request->Error();
  }
  SSL_CTX_free(context);
  X509_free(certificate);
  EVP_PKEY_free(key);
}
