// Stores a request that must not be lost, such as the result of a match, until the server has
// processed it. It is stored on the device, separately for each account. If there was no response,
// for example because the game was restarted, the owner loads the request and sends it again.
#pragma once

#include <string>

#include "net/messages/message.h"

class StoredRequest {
  public:
    explicit StoredRequest(std::string name) : name_(std::move(name)) {}

    void Store(const google::protobuf::Message& request) const;
    bool Load(google::protobuf::Message& request) const;
    // Called with the code of the response. Deletes the stored request if the server has processed
    // it. If the session has ended or the server has a problem, the request stays stored.
    void OnResponse(Code code) const;
    void Delete() const;

  private:
    std::string Key() const;

    std::string name_;
};
