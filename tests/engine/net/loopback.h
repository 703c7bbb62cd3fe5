// Small local servers for the tests of HTTP and WebSockets. Each runs a function on its own thread
// and stops when it is destroyed.
#pragma once

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <functional>
#include <string>
#include <thread>

class Loopback {
  public:
    using Socket = boost::asio::ip::tcp::socket;

    // Calls `script` for each connection. The next client has to wait until `script` returns.
    explicit Loopback(std::function<void(Socket)> script)
        : acceptor_(io_, {boost::asio::ip::address_v4::loopback(), 0}),
          thread_([this, script = std::move(script)] {
              for (;;) {
                  boost::system::error_code error;
                  Socket socket(io_);
                  acceptor_.accept(socket, error);
                  if (error || stopping_) return;
                  try {
                      script(std::move(socket));
                  } catch (const std::exception&) {  // the client may disconnect at any time
                  }
              }
          }) {}
    ~Loopback() {
        stopping_ = true;
        boost::system::error_code ignored;
        Socket(io_).connect(acceptor_.local_endpoint(), ignored);  // ends the wait in accept()
        thread_.join();
    }

    std::string Address() const {
        return "127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port());
    }

  private:
    boost::asio::io_context io_;
    boost::asio::ip::tcp::acceptor acceptor_;
    std::atomic<bool> stopping_ = false;
    std::thread thread_;
};
