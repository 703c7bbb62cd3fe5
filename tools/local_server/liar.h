// Makes honest messages false, field by field, but well-formed: numbers at the edge and ids that
// nobody knows, broken and endless texts, lists with nothing or too much in them.
#pragma once

#include <memory>
#include <random>

#include "net/messages/message.h"

namespace google::protobuf {
class FieldDescriptor;
}

namespace server {

class Liar {
  public:
    // Each number lies in its own way, which is always the same.
    explicit Liar(int number) : chance_(static_cast<unsigned>(number)) {}

    void Falsify(google::protobuf::Message& message);
    // One of those that the server sends by itself, with whatever in it. None at most times.
    std::unique_ptr<IResponse> MakePush();

  private:
    using Message = google::protobuf::Message;
    using Field = google::protobuf::FieldDescriptor;

    // One time in so many.
    bool Once(int in) { return Draw(in) == 0; }
    int Draw(int below) { return static_cast<int>(chance_() % static_cast<unsigned>(below)); }
    template <class Number>
    Number Odd(Number honest);
    std::string OddText();

    void Falsify(Message& message, const Field& field, int depth);
    void Falsify(Message& message, int depth);
    void FalsifyList(Message& message, const Field& field, int depth);
    // Into the field, or behind what the list holds.
    void Put(Message& message, const Field& field, int depth);

    std::mt19937 chance_;
};

}  // namespace server
