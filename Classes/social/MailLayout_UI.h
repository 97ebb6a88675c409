// The mailbox: the mails on the left, the chosen one with what is attached to it on the right.
#pragma once

#include "social/SocialWindow.h"

struct mailInfoClass;

class MailLayout_UI : public SocialWindow {
  public:
    static std::shared_ptr<MailLayout_UI> create() { return make<MailLayout_UI>(); }
    bool init() override;

  private:
    void createEnvelope(const Canvas& c, size_t index);
    void read(size_t index);

    RefList<mailInfoClass> _mails;  // the newest first
};
