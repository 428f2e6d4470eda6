using Kelthorn.Customization;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Market;

/// <summary>Checks that a shop section offers every item of a rarity before it repeats any of them.</summary>
internal sealed class RotationTrial
{
    /// <summary>Customisation item types sold in the shop.</summary>
    private static readonly CustomizeItemType[] customizationKinds =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    private readonly TimedStall stall;
    private readonly ISet<string> faults;

    /// <summary>Items already offered in the current cycle, by rarity.</summary>
    private readonly Dictionary<RarityType, HashSet<string>> itemsInCycle = [];

    private int periods, completeCycles;

    public RotationTrial(TimedStall stall, ISet<string> faults)
    {
        this.stall = stall;
        this.faults = faults;
        stall.SectionReset += Check;
    }

    /// <summary>Whether a shop section should offer every item of a rarity before it repeats any of them.</summary>
    public static bool HasRotation(TimedStall stall) =>
        SettingsOf(stall) is ResourcesSectionSettings or CustomizationDustSectionSettings or CustomizationGemsSectionSettings;

    public override string ToString() => $"{stall.Section.SectionName}: {periods} periods, {completeCycles} complete cycles";

    private static DynamicSectionSettings SettingsOf(TimedStall stall) => ((DynamicShopSection)stall.Section).Settings.Record;

    private void Check()
    {
        periods++;
        foreach (var shown in stall.GetLots().Select(static lot => lot.Contents[0]).GroupBy(static item => item.Rarity))
        {
            if (!itemsInCycle.TryGetValue(shown.Key, out var shownBefore)) itemsInCycle[shown.Key] = shownBefore = [];
            string[] names = [.. shown.Select(NameOf)];
            string[] repeated = [.. names.Where(shownBefore.Contains)];
            shownBefore.UnionWith(names);
            if (repeated.Length == 0) continue;

            if (FindAll(shown.Key).Except(shownBefore).ToList() is { Count: > 0 } waiting)
                faults.Add($"{stall.Section.SectionName}: {repeated[0]} returned before {waiting.Count} other items, such as {waiting[0]}");
            itemsInCycle[shown.Key] = [.. repeated];
            completeCycles++;
        }
    }

    /// <summary>
    /// Returns a string that identifies an item. For customisation items, this includes <see cref="IRewardItem.Count"/>, which holds the
    /// item's ID within its type.
    /// </summary>
    private static string NameOf(IRewardItem item) => $"{item.RewardKind}{item.ItemId}{(item is CustomizeRewardData ? $" {item.Count}" : "")}";

    /// <summary>
    /// Returns all items of a rarity that the section can currently offer, as strings in the format of <see cref="NameOf"/>.
    /// </summary>
    private IEnumerable<string> FindAll(RarityType rarity)
    {
        if (SettingsOf(stall) is ResourcesSectionSettings cards)
        {
            return cards.ResourceSettings.Record.Resources
                .Where(card => card.Rarity == rarity && Upgrade.IsUsable(card.Resource))
                .Select(static card => NameOf(new ResourceRewardData(card.Resource, 1, card.Rarity)));
        }

        return customizationKinds.SelectMany(kind => CustomizationItemSettings.Of(kind).GetItems(rarity))
            .Where(static item => item.LockedCode == "" && !item.IsOwned())
            .Select(static item => NameOf(new CustomizeRewardData(item)));
    }
}
