using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>One thing on the shelf of the wardrobe.</summary>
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

    /// <summary>What lies here now.</summary>
    public CustomizationItemData? Item { get; private set; }

    public Button Button => face.Button;

    internal event Action<IconPanel>? Clicked;

    internal void Show(CustomizationItemData item, CustomizationItemData? chosen)
    {
        Item = item;
        face.Show(item);
        Refresh(chosen);
    }

    /// <summary>What has a place beside the archer is marked there when it is chosen.</summary>
    internal void Refresh(CustomizationItemData? chosen)
    {
        if (Item is null) return;
        bool isWorn = CustomizeScreen.Look.Has(Item);
        face.Refresh(Item, Item == chosen && !(isWorn && CustomizeScreen.IsSaid(Item.CustomizationItemType)), isWorn);
    }
}
