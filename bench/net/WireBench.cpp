// A roster answer of 1,000 monsters, on its way out and in. Our own part, Encode and Decode together, should
// take less time than zlib takes on the same bytes: Compress and Decompress.
#include <benchmark/benchmark.h>

#include "net/Envelopes.h"
#include "net/records/Monster.h"
#include "net/wire/Frame.h"
#include "net/wire/Serialization.h"

using Zavel::IO::ZVZipStream;
using Zavel::Runtime::Serializations::Serialization;

namespace {

// The numbers come from a fixed start value, so each run encodes and compresses the same roster.
WireObject MakeRoster() {
    ZVRR_MonsterList roster;
    uint32_t random = 1;
    // The product wraps at 32 bits, as unsigned numbers may. The shift drops the low bits, which
    // repeat soonest in such a generator, and leaves 24, so the cast never gives a negative
    // number. The first draw turns 1 into 1015568748, shifted 3967065, and below 300 that leaves
    // 165: the first _MonsterId is 1165.
    auto draw = [&](uint32_t below) {
        return int32_t((random = random * 1664525 + 1013904223) >> 8) % int32_t(below);
    };
    for (int32_t id = 1; id <= 1000; ++id) {
        ZVMonsterList& monster = roster._DataList.emplace_back();
        monster._SequenceId = id;
        monster._MonsterId = 1000 + draw(300);
        monster._RarityId = 1 + draw(5);
        monster._OccupationId = draw(20);
        monster._Level = 1 + draw(200);
        monster._SizeScale = 0.8f + float(draw(40)) / 100;
        monster._AP = draw(1'000'000);
        monster._Star = draw(6);
        monster._FavorabilityExp = draw(5000);
        // Six places each, of which about one in four is empty, that is 0. The second draw happens
        // only for a filled place.
        for (int place = 0; place < 6; ++place) monster._EquipList.push_back(draw(4) ? draw(5000) : 0);
    }
    ReturnData answer;
    answer._RequestNumber = 0x1234567890ABCD80;
    answer._ReturnObject = std::move(roster);
    return answer;
}

// The order matters: constants of one source file are initialised from top to bottom, and the next
// two are made from this one.
const WireObject kRoster = MakeRoster();
const std::string kContent = Serialization::Serialize(kRoster);
const std::string kFrame = MakeFrame(kRoster);

template <class Work>
void Run(benchmark::State& state, Work work) {
    for (auto _ : state) benchmark::DoNotOptimize(work());
    // All of them count the serialized, uncompressed bytes, even where the input is the smaller
    // frame, so their rates can be compared directly.
    state.SetBytesProcessed(int64_t(state.iterations() * kContent.size()));
}

void Encode(benchmark::State& state) {
    Run(state, [] { return Serialization::Serialize(kRoster); });
}
void Decode(benchmark::State& state) {
    Run(state, [] { return Serialization::Deserialize(kContent); });
}
void Compress(benchmark::State& state) {
    Run(state, [] { return ZVZipStream::StreamCompress(kContent); });
}
void Decompress(benchmark::State& state) {
    Run(state, [] {
        // The end marker follows the compressed data in a frame and is no part of it, so it is cut
        // off first.
        return ZVZipStream::StreamDecompress(
            std::string_view(kFrame).substr(0, kFrame.size() - kEndMarker.size()));
    });
}
void Send(benchmark::State& state) {
    Run(state, [] { return MakeFrame(kRoster); });
}
void Receive(benchmark::State& state) {
    Run(state, [] {
        // A new reader each time, so that no bytes of the frame before are left in it.
        FrameReader reader;
        reader.Add(kFrame);
        return reader.Envelope();
    });
}

}  // namespace

BENCHMARK(Encode)->Unit(benchmark::kMicrosecond);
BENCHMARK(Decode)->Unit(benchmark::kMicrosecond);
BENCHMARK(Compress)->Unit(benchmark::kMicrosecond);
BENCHMARK(Decompress)->Unit(benchmark::kMicrosecond);
BENCHMARK(Send)->Unit(benchmark::kMicrosecond);
BENCHMARK(Receive)->Unit(benchmark::kMicrosecond);
