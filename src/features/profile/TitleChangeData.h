#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsTitle;
class MsgTitleInfo;

namespace plorx {

// The player's titles, named by their rows of the title table, from 1.
class TitleChangeData : public Owner {
 public:
  enum Opt { LOAD = 1, WEAR, TAKE_OFF };
  enum Status { NOT_OWNED = 1, OWNED, WORN };

  TitleChangeData();
  ~TitleChangeData() override;
  static TitleChangeData& getInstance();

  void load(const Reply& reply);
  // Wears an owned title or takes the worn one off. Asks nothing for a title that is not owned.
  void change(int title, const Reply& reply);

  void setMsgAns(const MsgAnsTitle& answer);
  const MsgAnsTitle& getMsgAns() const { return *m_msg; }
  int getcurr_index() const;
  // Null when it is not owned.
  const MsgTitleInfo* getTitle(int title) const;
  Status getStatus(int title) const;

 private:
  std::unique_ptr<MsgAnsTitle> m_msg;
};

}  // namespace plorx
