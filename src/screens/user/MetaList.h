#pragma once

#include <string_view>

#include "screens/user/ServerScreen.h"

namespace quellan {

class XContainer;

/// The ranking across all servers, a page at a time. It leads back to the server list.
class MetaList : public ServerScreen {
public:
    static constexpr int LINES = 16;

    std::string_view className() const override { return "screens.user::MetaList"; }

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    /// Keeps the sums of paging in range, whatever position a server reports.
    static constexpr int LAST_POSITION = 1'000'000'000;

    void showOwnPage() { requestPage(mOwnPosition - LINES / 2); }
    void requestPage(int start);
    void showPage(NetRequest& request);
    Ref<XContainer> makeRow(const Value& score, int rank, bool even);

    int mPageStart = 0;
    int mTotal = LAST_POSITION; ///< until an answer tells
    int mOwnPosition = 0;
};

} // namespace quellan
