// Tests the start of the server, and connections without its key.
#include <gmock/gmock.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <filesystem>

#include "engine/files/files.h"
#include "local_server/local_server.h"
#include "support/temporary_folder.h"

using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

TEST(LocalServer, StartsInAnyWorkingDirectory) {
    const std::filesystem::path project = std::filesystem::current_path();
    // In this folder, paths relative to the project lead nowhere, so the server has to find its
    // files in another way.
    std::filesystem::current_path("/");
    EXPECT_NO_THROW(server::LocalServer());
    // The working directory belongs to the whole process, so later tests need the old one back.
    std::filesystem::current_path(project);
}

TEST(LocalServer, DoesNotStartWhileASavedFileCantBeRead) {
    for (const char* name : {"account.json", "maker_accounts.json"}) {
        // A new folder in each round makes sure that just one of the two files is unreadable.
        const TemporaryFolder folder;
        const server::LocalServer::Options options{.accountFile = folder.path + "/account.json"};
        // The saved file can't be read, because it is a folder.
        std::filesystem::create_directories(folder.path + "/" + name);
        EXPECT_THROW(server::LocalServer{options}, std::runtime_error) << name;
        const std::filesystem::directory_iterator files(folder.path);
        // The failed start must leave the folder as it was: it adds no file and does not replace
        // the unreadable entry.
        EXPECT_EQ(std::distance(begin(files), end(files)), 1) << name;
        EXPECT_TRUE(std::filesystem::is_directory(folder.path + "/" + name)) << name;
    }
}

TEST(LocalServer, NamesTheFileThatItCannotRead) {
    const TemporaryFolder folder;
    server::LocalServer::Options options;
    options.contentFolder = folder.path;
    // The braces are necessary. With parentheses, this statement would declare a new variable
    // named `options` and ignore the captured one.
    const auto start = [&] { server::LocalServer{options}; };
    const std::string file = folder.path + "/http/quendar/login.json";
    EXPECT_THAT(start, ThrowsMessage<std::runtime_error>(HasSubstr(file)));
    // The first start fails because the file does not exist, the second because its JSON is
    // incomplete.
    engine::WriteFile(file, "{");
    EXPECT_THAT(start, ThrowsMessage<std::runtime_error>(HasSubstr(file)));
}

// The number of connections is limited. Clients without the key must not keep out clients with the
// key.
TEST(LocalServer, ClosesTheOldestConnectionsThatHaveNotSentTheKey) {
    const server::LocalServer server;
    const std::string address = server.Address();
    const int port = std::stoi(address.substr(address.find(':') + 1));
    boost::asio::io_context io;
    std::vector<boost::asio::ip::tcp::socket> sockets;
    for (int i = 0; i < 100; ++i)
        sockets.emplace_back(io).connect({boost::asio::ip::address_v4::loopback(),
                                          static_cast<boost::asio::ip::port_type>(port)});
    // Without this wait, the sockets could be read before the server has closed the surplus
    // connections.
    server.WaitUntilIdle();
    boost::system::error_code error;
    char byte = 0;
    for (auto* const socket : {&sockets.front(), &sockets.back()}) {
        // A blocking read would hang on the connection that is still open. This way it returns
        // another error at once, and only the closed connection reports the end of the stream.
        socket->non_blocking(true);
        socket->read_some(boost::asio::buffer(&byte, 1), error);
        EXPECT_EQ(error == boost::asio::error::eof, socket == &sockets.front());
    }
}

}  // namespace
