#pragma once

#include <string>
#include <string_view>

#include "system/UI/XControlListener.h"

namespace quellan {

/// A row of an `XList`. It hears its own buttons, gives a text to be sorted by, and can be reused through the pool.
/// Most rows derive from `PooledRow`.
class XContainer : public XControlListener {
public:
    using XControlListener::XControlListener;

    /// A recycled row of exactly this class, or null.
    template <class Row>
    static Ref<Row> getPoolContainer() {
        return getPoolObject<Row>();
    }

    /// Fills the row. A row class hides this with whatever parameters suit it.
    void setContainerData(const Value& /*data*/) {}

    XList* parentList() const;
    /// The row has another height, so its list places the rows anew.
    void invalidateRow();
    virtual void onAddedToList(XList& list);
    virtual void onRemovedFromList();
    /// Compared by character code, so numbers need padding: see `sortKey`.
    virtual std::string getSortValue(std::string_view /*tag*/) const { return {}; }
    /// The row's index, told after every layout of its list.
    virtual void setRank(int /*rank*/) {}
    /// Scrolls the list so that the view starts with this row.
    virtual void center();
    virtual void select();
    virtual void unselect();
    /// Leaves the list for the pool.
    void recycle() override;

protected:
    void onDispose() override;

private:
    void leaveList();

    Weak<XList> mParentList;
    Weak<XList> mLastList; ///< a removed row stays that list's selection until it is recycled
};

/// A sort text that orders numbers from 0 on, lowest first.
std::string sortKey(int number);
/// A sort text that puts the highest number first.
std::string descendingSortKey(int number);

} // namespace quellan
