// What the server has to hear, come what may. The device remembers it until there is an answer:
// after a lost session, a server in trouble or a restart of the game it is told again, for the
// account that played.
#pragma once

#include <string>

#include "net/messages/message.h"

class KeptRequest {
  public:
    explicit KeptRequest(std::string name) : name_(std::move(name)) {}

    void Keep(const google::protobuf::Message& request) const;
    bool Find(google::protobuf::Message& request) const;
    // Whether it was heard. A session that has ended says nothing of the request itself, nor does a
    // server in trouble.
    bool OnAnswer(Code code) const;
    void Forget() const;

  private:
    std::string Key() const;

    std::string name_;
};
