// A text on its way to protoc: a file of its own, or a part of one of protoc's.
#pragma once

#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <map>
#include <memory>
#include <string>

class Output {
  public:
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file)
        : stream_(context.Open(file)) {}
    Output(google::protobuf::compiler::GeneratorContext& context, const std::string& file,
           const std::string& place)
        : stream_(context.OpenForInsert(file, place)) {}

    // What stands for $name$ and the like in the texts that follow.
    void Set(const std::string& name, const std::string& value) { values_[name] = value; }
    // The text may begin with a line break, which is left out.
    void Print(const char* text) { printer_.Print(values_, text + (*text == '\n')); }

  private:
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream_;
    google::protobuf::io::Printer printer_{stream_.get(), '$'};
    std::map<std::string, std::string> values_;
};
