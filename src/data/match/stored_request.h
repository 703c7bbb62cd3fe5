// A request that must not be lost, such as the result of a match. It is stored on the device,
// separately for each account, until the server has processed it. After a lost session, a server
// error or a restart of the game, the owner sends it again.
#pragma once

#include <string>

#include "net/messages/message.h"

class StoredRequest {
  public:
    explicit StoredRequest(std::string name) : name_(std::move(name)) {}

    void Store(const google::protobuf::Message& request) const;
    bool Load(google::protobuf::Message& request) const;
    // Returns whether the server has processed the request, and deletes it if so. The request stays
    // stored if the session has ended or if the server has a problem.
    bool OnResponse(Code code) const;
    void Delete() const;

  private:
    std::string Key() const;

    std::string name_;
};
