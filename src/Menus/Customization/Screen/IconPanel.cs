using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>Panel for one item in the wardrobe's list.</summary>
public class IconPanel : UIScript
{
    private readonly IconFace face;

    internal IconPanel(IconFace face)
    {
        this.face = face;
        face.Button.Clicked += () =>
        {
            if (Item is not null) Clicked?.Invoke(this);
        };
    }

    /// <summary>The item shown in this panel, or null if it is empty.</summary>
    public CustomizationItemData? Item { get; private set; }

    public Button Button => face.Button;

    internal event Action<IconPanel>? Clicked;

    internal void Show(CustomizationItemData item, CustomizationItemData? chosenItem)
    {
        Item = item;
        face.Show(item);
        Refresh(chosenItem);
    }

    /// <summary>
    /// Updates the highlight and the icons that mark the item as selected, worn, new or locked. A selected emoji or phrase that is already
    /// in a slot is highlighted there rather than in the list.
    /// </summary>
    internal void Refresh(CustomizationItemData? chosenItem)
    {
        if (Item is null) return;
        bool isWorn = CustomizeScreen.Look.Has(Item);
        bool isMarkedInSlot = isWorn && CustomizeScreen.IsChatKind(Item.CustomizationItemType);
        face.Refresh(Item, isChosen: Item == chosenItem && !isMarkedInSlot, isWorn);
    }
}
