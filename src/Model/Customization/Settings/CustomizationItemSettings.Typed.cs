using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>Base class for the list of all customisation items of one kind, such as all hats.</summary>
/// <typeparam name="TData">Record that describes an item, such as <see cref="HatData"/>.</typeparam>
/// <typeparam name="TType">Enum that contains the item IDs, such as <see cref="HatType"/>.</typeparam>
public abstract record CustomizationItemSettings<TData, TType> : CustomizationItemSettings
    where TData : CustomizationItemData<TType> where TType : struct, Enum
{
    /// <summary>All items in display order, and the language they were sorted for.</summary>
    private (CultureInfo Language, List<TData> Items)? sortedItems;
    private ILookup<RarityType, TData>? itemsByRarity;

    public required IReadOnlyList<Subsection<TType>> SubsectionsList { get; init; }

    public override IEnumerable<(string Heading, IReadOnlyList<int> Items)> Groups =>
        SubsectionsList.Select(static group => (
            group.NameSubsectionLocalizationID,
            (IReadOnlyList<int>)[.. group.ListSubsectionElements.Select(static it => Convert.ToInt32(it))]));

    protected abstract IReadOnlyList<TData> All { get; }

    /// <summary>Name used for this kind of item in log messages.</summary>
    protected virtual string ItemName => typeof(TData).Name;

    /// <summary>ID of the first real item. Lower IDs are placeholders, such as <see cref="HatType.NoHat"/>.</summary>
    protected virtual int FirstRealId => 1;

    public override IReadOnlyList<TData> GetItems()
    {
        if (sortedItems?.Language != Typefaces.Culture)
            sortedItems = (Typefaces.Culture, [.. All.Order<TData>(CustomizationItemComparer.Default)]);
        return sortedItems.Value.Items;
    }

    public override IReadOnlyList<TData> GetItems(RarityType rarity)
    {
        itemsByRarity ??= All.Where(item => item.BaseType >= FirstRealId).ToLookup(static item => item.Rarity);
        return [.. itemsByRarity[rarity is >= RarityType.Normal and <= RarityType.LastElement ? rarity : RarityType.Normal]];
    }

    public override bool Has(int id) => All.Any(item => item.BaseType == id);

    public override TData GetItem(int id) => Find((TType)Enum.ToObject(typeof(TType), id));

    /// <summary>Returns the index of the <see cref="SubsectionsList"/> entry that contains an item, or -1 if there is none.</summary>
    public int GetSubsectionIndex(TType type) => SubsectionsList.ToList().FindIndex(section => section.ListSubsectionElements.Contains(type));

    /// <summary>Returns an item. If it doesn't exist, logs an error and returns the first item.</summary>
    protected TData Find(TType type, LogChannel channel = LogChannel.Debug)
    {
        if (All.FirstOrDefault(item => EqualityComparer<TType>.Default.Equals(item.Type, type)) is { } found)
            return found;
        GameLogger.LogError($"Failed to find {ItemName} for {typeof(TType).Name} {type}", channel);
        return All[0];
    }
}

/// <summary>A group of items with its own heading in the item list.</summary>
public sealed record Subsection<T>([property: TextKey] string NameSubsectionLocalizationID, IReadOnlyList<T> ListSubsectionElements) where T : struct, Enum;
