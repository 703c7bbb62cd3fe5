// Changes messages at random, to test the client. They stay well-formed, but contain extreme
// numbers, unknown ids, invalid or very long strings, and empty or very long lists.
#pragma once

#include <memory>
#include <random>

#include "net/messages/message.h"

namespace google::protobuf {
class FieldDescriptor;
}

namespace server {

class MessageFuzzer {
  public:
    // The same seed always gives the same changes.
    explicit MessageFuzzer(int number) : chance_(static_cast<unsigned>(number)) {}

    void Falsify(google::protobuf::Message& message);
    // Returns a random notification with random content. Returns null most of the time.
    std::unique_ptr<IResponse> MakePush();

  private:
    using Message = google::protobuf::Message;
    using Field = google::protobuf::FieldDescriptor;

    // Returns true with a probability of 1 / in.
    bool Once(int in) { return Draw(in) == 0; }
    int Draw(int below) { return static_cast<int>(chance_() % static_cast<unsigned>(below)); }
    template <class Number>
    Number Odd(Number honest);
    std::string OddText();

    void Falsify(Message& message, const Field& field, int depth);
    void Falsify(Message& message, int depth);
    void FalsifyList(Message& message, const Field& field, int depth);
    // Sets the field to a random value, or appends one if the field is a list.
    void Put(Message& message, const Field& field, int depth);

    std::mt19937 chance_;
};

}  // namespace server
