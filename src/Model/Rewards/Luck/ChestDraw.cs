using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// Picks the cards of one chest at random. Each random card is rolled for the highest rarity first, then for each lower one, down to
/// normal. Guaranteed cards and extra cards, such as dust, are added on top.
/// </summary>
internal sealed class ChestDraw(ChestSettings chest, ProfileData profile) : RewardDraw(chest, SettingsProvider.GetChestMainSettings(), profile)
{
    private readonly List<ChestRewardEntry> cards = [];

    /// <summary>Cached results of <see cref="ChestSettings.IsAllOwned"/>.</summary>
    private readonly Dictionary<RarityType, bool> allOwnedCache = [];

    public ChestRewardEntry[] Draw()
    {
        int undrawn = chest.CardsNumber;
        foreach (var (rarity, rule) in Rules)
        {
            CountOpening(PityType.Customize, rarity);
            int cardCount = undrawn;
            for (int cardIndex = 0; cardIndex < cardCount; cardIndex++)
            {
                var record = Record(RewardCardKind.Random, rarity);
                if (!Roll(GetCardOdds(rarity, rule, cardIndex), record) && rarity != RarityType.Normal) continue;
                AddCard(rarity, rule, record);
                undrawn--;
            }

            for (int i = 0; i < rule.GuaranteedRarityCard; i++) AddCard(rarity, rule, Record(RewardCardKind.Guaranteed, rarity));
            foreach (var (kind, extra) in rule.ControlledResource) RollExtra(rarity, kind, extra);
        }

        Finish();
        return [.. cards];
    }

    /// <summary>
    /// Returns the chances that the next chest contains items and dust of each rarity. Assumes that random cards and extra cards never have
    /// the same item type.
    /// </summary>
    public Dictionary<RarityType, ChestChances> GetChances()
    {
        Dictionary<RarityType, ChestChances> chances = rarities.ToDictionary(static rarity => rarity, static _ => default(ChestChances));

        // Chance that no extra card of an item type has been drawn so far, by item type.
        Dictionary<CustomizeItemType, double> noExtraChances = [];

        // Chance of each possible number of cards still to be drawn, indexed by that number. Initially, no card has been drawn.
        double[] undrawnChances = new double[chest.CardsNumber + 1];
        undrawnChances[^1] = 1;

        foreach (var (rarity, rule) in Rules)
        {
            double noneChance = 0;
            double dustChance = 0;
            double[] nextUndrawnChances = new double[undrawnChances.Length];
            for (int undrawn = 0; undrawn < undrawnChances.Length; undrawn++)
            {
                double[] currentChances = new double[undrawn + 1];
                currentChances[undrawn] = undrawnChances[undrawn];
                for (int cardIndex = 0; cardIndex < undrawn; cardIndex++)
                {
                    double chance = rarity == RarityType.Normal ? 1 : Math.Clamp(GetCardOdds(rarity, rule, cardIndex).Chance, 0, 1);
                    for (int i = 0; i < undrawn; i++) currentChances[i] += (currentChances[i + 1] - currentChances[i]) * chance;
                    currentChances[undrawn] *= 1 - chance;
                }
                noneChance += currentChances[undrawn];
                for (int i = 0; i <= undrawn; i++) nextUndrawnChances[i] += currentChances[i];
            }
            undrawnChances = nextUndrawnChances;
            if (rule.GuaranteedRarityCard > 0) noneChance = 0;

            foreach (var (kind, extra) in rule.ControlledResource)
            {
                double noExtraChance = noExtraChances.GetValueOrDefault(kind, 1);
                double chance = noExtraChance * Math.Clamp(GetExtraOdds(rarity, kind, extra).Chance, 0, 1);
                noExtraChances[kind] = noExtraChance - chance;
                if (kind == CustomizeItemType.Dust) dustChance = chance;
                else noneChance *= 1 - chance;
            }
            chances[rarity] = new(1 - noneChance, dustChance);
        }
        return chances;
    }

    /// <summary>Drop rules for each rarity that the chest can contain, rarest first.</summary>
    private IEnumerable<(RarityType, ChestSettingData)> Rules =>
        rarities.Where(rarity => chest.Pool.GetDrops(rarity).Length > 0).Select(rarity => (rarity, chest.RaritySetting[rarity]));

    /// <summary>
    /// Returns the odds that a random card has the given rarity. The pity timer only raises the chance of the first card.
    /// </summary>
    private DropOdds GetCardOdds(RarityType rarity, ChestSettingData rule, int cardIndex) =>
        GetOdds(PityType.Customize, rarity, rule.Chance, usesPityTimer: cardIndex == 0);

    private DropOdds GetExtraOdds(RarityType rarity, CustomizeItemType kind, ResourceControlledSetting extra) =>
        GetOdds(RewardMainSettings.GetPityType(kind), rarity, extra.Chance, extra.IsPityTimer);

    private void RollExtra(RarityType rarity, CustomizeItemType kind, ResourceControlledSetting extra)
    {
        var record = Record(RewardCardKind.Controlled, rarity, $"{kind}");
        if (cards.Exists(card => card.Item.CustomizationItemType == kind)) return;

        var odds = GetExtraOdds(rarity, kind, extra);
        if (extra.IsPityTimer) CountOpening(odds.Type, rarity);
        if (!Roll(odds, record)) return;

        CustomizationItemData item = kind == CustomizeItemType.Dust
            ? new DustItemData(extra.Value, rarity)
            : chest.GetItems(kind, rarity)[extra.Value].GetItemData();
        Add(item, record);
    }

    private void AddCard(RarityType rarity, ChestSettingData rule, RewardCardRecord record) =>
        Add(CreateUniqueRewardCustomizeData(chest.Pool.GetDrops(rarity), rule.RepeatSettings, record), record);

    private void Add(CustomizationItemData item, RewardCardRecord record)
    {
        cards.Add(new(item, IsDuplicate: item is not DustItemData && (item.IsOwned() || IsDrawn(item))));
        record.SetResult(item.Name, item is DustItemData ? item.BaseType : 1);
    }

    /// <summary>
    /// Picks a random item, preferably one that isn't on another card yet and isn't protected from dropping as a duplicate.
    /// </summary>
    private CustomizationItemData CreateUniqueRewardCustomizeData(IReadOnlyList<ChestDrop> drops, IReadOnlyList<float> chances, RewardCardRecord record)
    {
        List<ChestDrop> unique = [.. drops.Where(drop => !IsDrawn(drop.Item) && !IsProtected(drop))];
        if (unique.Count > 0) drops = unique;

        int rejectedIndex = -1;
        for (int rejections = 0; ; rejections++)
        {
            int index = drops.Count > 1 ? Rnd.Random(0, drops.Count, except: rejectedIndex) : 0;
            var item = drops[index].Item;
            if (chances.Count == 0 || rejections == MaxRedraws || !IsTryToRepeatedItem(item, chances, record))
                return item;
            rejectedIndex = index;
        }
    }

    private bool IsTryToRepeatedItem(CustomizationItemData item, IReadOnlyList<float> chances, RewardCardRecord record)
    {
        var (kind, id) = (item.CustomizationItemType, item.BaseType);
        return IsTryToRepeatedItem(
            $"{kind}:{item.Name}", RepeatDataStorage.GetRepeatCount(kind, id), chances, count => RepeatDataStorage.SetRepeatCount(kind, id, count), record);
    }

    private bool IsDrawn(CustomizationItemData item)
    {
        foreach (var card in cards)
            if (ReferenceEquals(card.Item, item)) return true;
        return false;
    }

    /// <summary>
    /// Whether the player owns an item and duplicate protection stops it from dropping again. Faster than
    /// <see cref="ChestSettings.IsDoubleProtected"/>, because the result for each rarity is cached.
    /// </summary>
    private bool IsProtected(ChestDrop drop)
    {
        if (!drop.Entry.IsDoubleProtected || !drop.Item.IsOwned()) return false;
        if (!allOwnedCache.TryGetValue(drop.Entry.RarityType, out bool ownsAll))
            allOwnedCache[drop.Entry.RarityType] = ownsAll = chest.IsAllOwned(drop.Entry.RarityType);
        return !ownsAll;
    }
}

/// <summary>Chances of getting an item or dust of one rarity from the player's next chest, from 0 to 1.</summary>
/// <param name="Item">Chance of at least one item, even if the player already owns it.</param>
/// <param name="Dust">Chance of dust.</param>
public readonly record struct ChestChances(double Item, double Dust);
