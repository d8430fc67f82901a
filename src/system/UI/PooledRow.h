#pragma once

#include <string_view>
#include <utility>

#include "system/UI/XContainer.h"

namespace quellan {

/// A row of exactly this class, from its pool if that has one.
template <class Row, class... Data>
Ref<Row> takeRow(XLibrary* context, Data&&... data) {
    Ref<Row> row = XContainer::getPoolContainer<Row>();
    if (!row) {
        row = make<Row>(context);
    }
    row->moveToContext(context);
    row->setContainerData(std::forward<Data>(data)...);
    return row;
}

/// The base of a list row that is built from a template and reused through the pool:
///
///     class GoodRow : public PooledRow<GoodRow> {
///     public:
///         explicit GoodRow(XLibrary* context) : PooledRow(context, "tGoodRow") {}
///         void setContainerData(GoodType good, int amount);
///     };
///
///     list->addContainer(GoodRow::create(this, good, 12));
///
/// A reused row still shows its last use, so `setContainerData` sets everything that any use changes.
template <class Row, class Base = XContainer>
class PooledRow : public Base {
public:
    template <class... Data>
    static Ref<Row> create(XLibrary* context, Data&&... data) {
        return takeRow<Row>(context, std::forward<Data>(data)...);
    }

protected:
    PooledRow(XLibrary* context, std::string_view templates) : Base(context, templateLayout(templates)) {}
};

} // namespace quellan
