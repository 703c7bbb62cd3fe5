// A text on its way to protoc: a file of its own, or a part of one of protoc's.
#pragma once

#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <memory>
#include <string>

class Output {
  public:
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file)
        : stream_(context.Open(file)) {}
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file,
           const std::string& place)
        : stream_(context.OpenForInsert(file, place)) {}

    // Names between dollar signs stand for the values that follow: Print("class $name$;\n", "name",
    // x).
    template <class... Values>
    void Print(const char* text, const Values&... values) {
        printer_.Print(text, values...);
    }

  private:
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream_;
    google::protobuf::io::Printer printer_{stream_.get(), '$'};
};
