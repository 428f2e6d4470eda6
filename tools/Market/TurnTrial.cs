using Kelthorn.Customization;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Market;

/// <summary>Whether nothing in a section comes back before all of its rarity had their turn.</summary>
internal sealed class TurnTrial
{
    private static readonly CustomizeItemType[] worn =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    private readonly TimedStall stall;
    private readonly ISet<string> faults;
    private readonly Dictionary<RarityType, HashSet<string>> had = [];
    private int periods, rounds;

    public TurnTrial(TimedStall stall, ISet<string> faults)
    {
        (this.stall, this.faults) = (stall, faults);
        stall.SectionReset += Check;
    }

    public static bool HasTurns(TimedStall stall) => SettingsOf(stall) is ResourcesSectionSettings or CustomizationDustSectionSettings or CustomizationGemsSectionSettings;

    public override string ToString() => $"{stall.Section.SectionName}: {periods} periods, {rounds} times a rarity began anew";

    private static DynamicSectionSettings SettingsOf(TimedStall stall) => ((DynamicShopSection)stall.Section).Settings.Record;

    private void Check()
    {
        periods++;
        foreach (var shown in stall.GetLots().Select(static lot => lot.Contents[0]).GroupBy(static item => item.Rarity))
        {
            if (!had.TryGetValue(shown.Key, out var before)) had[shown.Key] = before = [];
            string[] names = [.. shown.Select(NameOf)], again = [.. names.Where(before.Contains)];
            before.UnionWith(names);
            if (again.Length == 0) continue;
            if (FindAll(shown.Key).Except(before).ToList() is { Count: > 0 } waiting)
                faults.Add($"{stall.Section.SectionName}: {again[0]} came back while {waiting.Count} others waited, as {waiting[0]}");
            had[shown.Key] = [.. again];
            rounds++;
        }
    }

    private static string NameOf(IRewardItem item) => $"{item.RewardKind}{item.ItemId}{(item is CustomizeRewardData ? $" {item.Count}" : "")}";

    private IEnumerable<string> FindAll(RarityType rarity) => SettingsOf(stall) is ResourcesSectionSettings cards
        ? cards.ResourceSettings.Record.Resources.Where(card => card.Rarity == rarity && Upgrade.IsWanted(card.Resource)).Select(static card => NameOf(new ResourceRewardData(card.Resource, 1, card.Rarity)))
        : worn.SelectMany(kind => CustomizationItemSettings.Of(kind).GetItems(rarity)).Where(static item => item.LockedCode == "" && !item.IsOwned()).Select(static item => NameOf(new CustomizeRewardData(item)));
}
