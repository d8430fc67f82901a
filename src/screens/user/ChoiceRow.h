#pragma once

#include "system/UI/XContainer.h"
#include "system/UI/XList.h"

namespace quellan {

/// A row of which the player picks one, shown by its check mark: a server or a start colony. Its template is built on
/// "tChoiceRow".
class ChoiceRow : public XContainer {
public:
    using XContainer::XContainer;

    /// The first selected row of a list, or null.
    template <class Row>
    static Row* firstSelected(const XList& list) {
        for (Row* row : list.rows<Row>()) {
            if (row->selected()) {
                return row;
            }
        }
        return nullptr;
    }

    bool selected() const { return mSelected; }
    virtual void setSelected(bool selected);
    virtual void setRecommended(bool recommended);

    void onAddedToList(XList& list) override;
    void onRemovedFromList() override;

private:
    void onRowTapped(XEvent& event) { setSelected(event.subjectAs<ChoiceRow>() == this); }

    bool mSelected = false;
};

} // namespace quellan
