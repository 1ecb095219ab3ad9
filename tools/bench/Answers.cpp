/*
 * Follows an answer of 100 cards on its whole way from bytes through decoding and routing to a
 * waiting handler, and times it beside protobuf's parsing of the same body alone. Both halves take
 * their bytes from one package that is built on first use and then kept.
 */
#include <filesystem>
#include <string>

#include "bench/Pair.h"
#include "engine/scene/Director.h"
#include "msgcard.pb.h"
#include "msghead.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "net/Request.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx::bench {
namespace {

namespace fs = std::filesystem;

// A client that has just started, without a window.
struct Client {
  Client()
      : platform(
            {.installed = installed(), .writable = fs::temp_directory_path() / "plorx-bench"}) {
    scripts.keep<Log>(false);
    scripts.keep<AppConfig>();
  }
  // Members are built in this order and destroyed in reverse, so the scripts go while the platform
  // and the director still stand.
  Director director;
  Platform platform;
  ScriptMgr scripts;
};

// A card as a grown player owns it: five skills, six pieces of equipment, all attributes thrice.
void fill(MsgCardUnit& card, int id) {
  card.set_id(id);
  card.set_level(80);
  card.set_fighting(123456);
  for (int i = 0; i < 6; ++i) card.add_equip_list(10000 + i);
  for (int i = 0; i < 5; ++i) {
    card.add_skill_list()->set_id(90000 + i);
    card.mutable_skill_list(i)->set_level(60);
  }
  for (MsgAttrList* list : {card.mutable_attr_list(), card.mutable_next_attr_list(),
                            card.mutable_next_total_attr_list()}) {
    // Keys 1 to 43 get the values 1000 to 43000 in each of three lists, which makes 129 attributes
    // a card.
    for (int key = 1; key <= 43; ++key) {
      MsgAttrUnit& value = *list->add_key_value();
      value.set_attr_key(key);
      value.set_attr_value(key * 1000);
    }
  }
}

struct Package {
  std::string head, body;
};

const Package& cardList() {
  static const Package package = [] {
    PBMsgHead head;
    head.set_msgid(msgType_Card);
    head.set_time(1'700'000'000);
    MsgAnsCard cards;
    cards.set_gid(1);
    cards.set_opt(1);
    for (int i = 0; i < 100; ++i) fill(*cards.add_card_list(), 9000 + i);
    return Package{head.SerializeAsString(), cards.SerializeAsString()};
  }();
  return package;
}

void answer(benchmark::State& state) {
  const Client client;
  QKMessage& message = QKMessage::sharedMessage();
  message.addRoute<MsgAnsCard>(
      msgType_Card, [](MsgAnsCard& cards) { benchmark::DoNotOptimize(cards.card_list_size()); });
  const Owner screen;
  int heard = 0;
  for (auto _ : state) {
    // A handler is added for each answer, and after the loop the calls must equal the iterations,
    // so one that is missed or called twice fails the run.
    CMessageHandlerManager::getInstance().addAnHandler(screen, [&] { ++heard; }, {{msgType_Card}});
    message.decodeChar(cardList().head, cardList().body);
  }
  if (heard != static_cast<int>(state.iterations())) state.SkipWithError("an answer was lost");
}

void parse(benchmark::State& state) {
  // Reused across iterations: ParseFromString() clears the message first, so it holds 100 cards
  // each time.
  MsgAnsCard cards;
  for (auto _ : state) {
    if (!cards.ParseFromString(cardList().body)) state.SkipWithError("unreadable");
    benchmark::DoNotOptimize(cards);
  }
}

const Pair kCards("answer with 100 cards, decoded, routed, heard", answer, parse, {.ratio = 1.5});

}  // namespace
}  // namespace plorx::bench
