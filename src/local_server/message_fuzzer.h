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
    explicit MessageFuzzer(int seed) : random_(static_cast<unsigned>(seed)) {}

    // Changes some of the fields.
    void Fuzz(google::protobuf::Message& message);
    // Returns a random notification with random content. Returns null most of the time.
    std::unique_ptr<IResponse> CreateNotification();

  private:
    using Message = google::protobuf::Message;
    using Field = google::protobuf::FieldDescriptor;

    // Returns true with a probability of 1 / n.
    bool OneIn(int n) { return Draw(n) == 0; }
    // Returns a number in [0, end).
    int Draw(int end) { return static_cast<int>(random_() % static_cast<unsigned>(end)); }
    // Return a value that is extreme, invalid or otherwise unusual.
    template <class Number>
    Number UnusualNumber(Number original);
    std::string UnusualText();

    void FuzzField(Message& message, const Field& field, int depth);
    void FuzzMessage(Message& message, int depth);
    void FuzzList(Message& message, const Field& field, int depth);
    // Sets the field to a random value, or appends one if the field is a list.
    void SetRandomValue(Message& message, const Field& field, int depth);

    std::mt19937 random_;
};

}  // namespace server
