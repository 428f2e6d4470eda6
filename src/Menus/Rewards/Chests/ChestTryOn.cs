using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>
/// The items from a chest that the player has selected to try on. Hats, glasses, beards and bows can be combined, one of each kind. Any
/// other item is shown alone.
/// </summary>
internal sealed class ChestTryOn
{
    private readonly List<ChestRewardItemData> wornItems = [];

    /// <summary>The selected item if it can't be worn, otherwise null. Shown instead of <see cref="wornItems"/>.</summary>
    private ChestRewardItemData? singleItem;

    public event Action? Changed;

    /// <summary>The items to preview, most recently selected first.</summary>
    public IReadOnlyList<ChestRewardItemData> Items => singleItem is null ? wornItems : [singleItem];

    public bool Contains(ChestRewardItemData item) => Items.Contains(item);

    /// <summary>Replaces the selection with the given items.</summary>
    public void SetItems(IEnumerable<ChestRewardItemData> items)
    {
        wornItems.Clear();
        singleItem = null;
        foreach (var item in items) Add(item);
        Changed?.Invoke();
    }

    /// <summary>
    /// Selects or deselects an item. Deselecting an item that can't be worn brings back the outfit that was selected before.
    /// </summary>
    public void Toggle(ChestRewardItemData item)
    {
        if (!Contains(item)) Add(item);
        else if (singleItem is null) wornItems.Remove(item);
        else singleItem = null;
        Changed?.Invoke();
    }

    private static bool IsWorn(CustomizeItemType kind) =>
        kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard or CustomizeItemType.Bow;

    private void Add(ChestRewardItemData item)
    {
        bool isWorn = IsWorn(item.CustomizeType);
        singleItem = isWorn ? null : item;
        if (!isWorn) return;

        wornItems.RemoveAll(other => other.CustomizeType == item.CustomizeType);
        wornItems.Insert(0, item);
    }
}
