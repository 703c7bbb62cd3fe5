// Compares the speed of Encode() and Decode() with that of protobuf alone, for the largest
// response.
#include <benchmark/benchmark.h>
#include <google/protobuf/message.h>

#include "gameserver/player.pb.h"
#include "gameserver/services.h"
#include "net/messages/wire.h"

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Sets every field, including nested messages and lists.
void Fill(Message& message) {
    // The descriptor lists the fields and the reflection object writes them, so this works for any
    // message type without naming its fields.
    const auto* type = message.GetDescriptor();
    const auto* access = message.GetReflection();
    for (int i = 0; i < type->field_count(); ++i) {
        const FieldDescriptor* field = type->field(i);
        // A repeated field gets 20 values, with n from 20 down to 1, and a single field gets one
        // with n = 1. A list of int32 therefore holds 1020 to 1001, while a single int32 is 1001.
        for (int n = field->is_repeated() ? 20 : 1; n > 0; --n) {
            // Takes both member functions of the reflection object and calls the one that fits the
            // field, because protobuf does not allow Set on a repeated field or Add on a single
            // one.
            const auto put = [&](auto add, auto set, auto value) {
                field->is_repeated() ? (access->*add)(&message, field, value)
                                     : (access->*set)(&message, field, value);
            };
            using R = google::protobuf::Reflection;
            switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32:
                    put(&R::AddInt32, &R::SetInt32, 1000 + n);
                    break;
                case FieldDescriptor::CPPTYPE_INT64:
                    put(&R::AddInt64, &R::SetInt64, 1700000000 + n);
                    break;
                case FieldDescriptor::CPPTYPE_UINT64:
                    // The values go from 2 to 1048576, so that their encoded lengths differ, from
                    // one to three bytes.
                    put(&R::AddUInt64, &R::SetUInt64, 1u << n);
                    break;
                case FieldDescriptor::CPPTYPE_FLOAT:
                    put(&R::AddFloat, &R::SetFloat, 0.5f + n);
                    break;
                case FieldDescriptor::CPPTYPE_BOOL:
                    put(&R::AddBool, &R::SetBool, true);
                    break;
                case FieldDescriptor::CPPTYPE_ENUM:
                    put(&R::AddEnumValue, &R::SetEnumValue, 1);
                    break;
                case FieldDescriptor::CPPTYPE_STRING:
                    put(&R::AddString, &R::SetString, std::string("5ZC05Li95Li9"));
                    break;
                // Only nested messages may arrive here, so a field of another scalar type needs
                // its own case. The recursion ends because the types do not contain themselves; a
                // recursive type would never be finished.
                default:
                    Fill(field->is_repeated() ? *access->AddMessage(&message, field)
                                              : *access->MutableMessage(&message, field));
            }
        }
    }
}

Player::EnterMainViewRsp Snapshot() {
    Player::EnterMainViewRsp snapshot;
    Fill(snapshot);
    // Fill() adds the same key to a map several times. Encoding and decoding the message removes
    // these duplicates, which a real response does not have.
    Player::EnterMainViewRsp read;
    // A map entry is filled as a message of its own, where n is 1 for the key. All 20 entries with
    // an int32 key thus get the key 1001, and parsing keeps one of them.
    read.ParseFromString(snapshot.SerializeAsString());
    return read;
}

void EncodeWithProtobuf(benchmark::State& state) {
    const auto snapshot = Snapshot();
    for (auto _ : state) benchmark::DoNotOptimize(snapshot.SerializeAsString());
    state.SetBytesProcessed(state.iterations() * snapshot.ByteSizeLong());
}
BENCHMARK(EncodeWithProtobuf);

void EncodeAnyMessage(benchmark::State& state) {
    const ResponseOf<Player::EnterMainViewRsp> snapshot(Snapshot());
    // Encode() gets the message through the interface, like a caller that does not know its type.
    const IResponse& any = snapshot;
    for (auto _ : state) benchmark::DoNotOptimize(Encode(any.Body()));
    state.SetBytesProcessed(state.iterations() * snapshot.message.ByteSizeLong());
}
BENCHMARK(EncodeAnyMessage);

void DecodeWithProtobuf(benchmark::State& state) {
    const std::string bytes = Snapshot().SerializeAsString();
    for (auto _ : state) {
        // Creates a new message in each iteration, as DecodeByIdentity does, so that both times
        // include its allocation.
        const auto snapshot = std::make_unique<Player::EnterMainViewRsp>();
        benchmark::DoNotOptimize(snapshot->ParseFromString(bytes));
    }
    state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(DecodeWithProtobuf);

void DecodeByIdentity(benchmark::State& state) {
    const std::string bytes = Snapshot().SerializeAsString();
    for (auto _ : state) {
        // Finds and creates the response by its numbers inside the loop, so the search is timed
        // too. The numbers must lead to the type that Snapshot() returns, because the bytes are
        // encoded from it.
        const auto response = Protocol::Find(Protocol::Stubs::SERVICES, 3).NewResponse(1);
        benchmark::DoNotOptimize(Decode(bytes, response->Body()));
    }
    state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(DecodeByIdentity);

}  // namespace
