using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>What the player has picked out of a chest to look at. Things to wear go together, one of each kind; everything else is looked at alone.</summary>
internal sealed class ChestTryOn
{
    private readonly List<ChestRewardItemData> worn = [];
    private ChestRewardItemData? alone;

    public event Action? Changed;

    /// <summary>The last one first.</summary>
    public IReadOnlyList<ChestRewardItemData> Items => alone is null ? worn : [alone];

    public bool Contains(ChestRewardItemData item) => Items.Contains(item);

    /// <summary>In place of all that was picked.</summary>
    public void Begin(IEnumerable<ChestRewardItemData> items)
    {
        worn.Clear();
        alone = null;
        foreach (var item in items) Add(item);
        Changed?.Invoke();
    }

    /// <summary>Picks it, or puts it back: then he has on again what he had before.</summary>
    public void Toggle(ChestRewardItemData item)
    {
        if (!Contains(item)) Add(item);
        else if (alone is null) worn.Remove(item);
        else alone = null;
        Changed?.Invoke();
    }

    private static bool IsWorn(CustomizeItemType kind) => kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard or CustomizeItemType.Bow;

    private void Add(ChestRewardItemData item)
    {
        bool isWorn = IsWorn(item.CustomizeType);
        alone = isWorn ? null : item;
        if (!isWorn) return;
        worn.RemoveAll(other => other.CustomizeType == item.CustomizeType);
        worn.Insert(0, item);
    }
}
