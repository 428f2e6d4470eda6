using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// Draws the cards of one chest. Each random card is first rolled for the rarest rarity, and if that fails, for the next one. Normal cards
/// fill the rest. Guaranteed cards and extra cards, such as dust, are added to them.
/// </summary>
internal sealed class ChestDraw(ChestSettings chest, ProfileData profile) : RewardDraw(chest, SettingsProvider.GetChestMainSettings(), profile)
{
    private readonly List<ChestRewardEntry> cards = [];

    /// <summary>Cached results of <see cref="ChestSettings.IsAllOwned"/>.</summary>
    private readonly Dictionary<RarityType, bool> isAllOwned = [];

    public ChestRewardEntry[] Draw()
    {
        int places = chest.CardsNumber;
        foreach (var (rarity, rule) in Rules)
        {
            LookFor(PityType.Customize, rarity);
            int free = places;
            for (int place = 0; place < free; place++)
            {
                var record = Record(RewardCardKind.Random, rarity);
                if (!Roll(ExpectCard(rarity, rule, place), record) && rarity != RarityType.Normal) continue;
                AddCard(rarity, rule, record);
                places--;
            }

            for (int i = 0; i < rule.GuaranteedRarityCard; i++) AddCard(rarity, rule, Record(RewardCardKind.Guaranteed, rarity));
            foreach (var (kind, extra) in rule.ControlledResource) RollExtra(rarity, kind, extra);
        }

        Finish();
        return [.. cards];
    }

    /// <summary>
    /// Returns the chances that the next chest contains an item of each rarity, and dust of each rarity. Assumes that random cards and
    /// extra cards never have the same item type.
    /// </summary>
    public Dictionary<RarityType, ChestChances> GetChances()
    {
        Dictionary<RarityType, ChestChances> chances = rarities.ToDictionary(static rarity => rarity, static _ => default(ChestChances));

        // Chance that no extra card of an item type has been drawn so far.
        Dictionary<CustomizeItemType, double> missing = [];

        // Chance of each possible number of cards that are still undrawn. At first, all of them are.
        double[] places = new double[chest.CardsNumber + 1];
        places[^1] = 1;

        foreach (var (rarity, rule) in Rules)
        {
            double none = 0;
            double dust = 0;
            double[] left = new double[places.Length];
            for (int free = 0; free < places.Length; free++)
            {
                double[] course = new double[free + 1];
                course[free] = places[free];
                for (int place = 0; place < free; place++)
                {
                    double chance = rarity == RarityType.Normal ? 1 : Math.Clamp(ExpectCard(rarity, rule, place).Chance, 0, 1);
                    for (int i = 0; i < free; i++) course[i] += (course[i + 1] - course[i]) * chance;
                    course[free] *= 1 - chance;
                }
                none += course[free];
                for (int i = 0; i <= free; i++) left[i] += course[i];
            }
            places = left;
            if (rule.GuaranteedRarityCard > 0) none = 0;

            foreach (var (kind, extra) in rule.ControlledResource)
            {
                double before = missing.GetValueOrDefault(kind, 1);
                double chance = before * Math.Clamp(ExpectExtra(rarity, kind, extra).Chance, 0, 1);
                missing[kind] = before - chance;
                if (kind == CustomizeItemType.Dust) dust = chance;
                else none *= 1 - chance;
            }
            chances[rarity] = new(1 - none, dust);
        }
        return chances;
    }

    /// <summary>Rules for each rarity that the chest can contain, starting with the rarest.</summary>
    private IEnumerable<(RarityType, ChestSettingData)> Rules =>
        rarities.Where(rarity => chest.Pool.GetDrops(rarity).Length > 0).Select(rarity => (rarity, chest.RaritySetting[rarity]));

    /// <summary>Returns the odds that a random card has a rarity. The pity timer raises only the chance of the first card.</summary>
    private DropOdds ExpectCard(RarityType rarity, ChestSettingData rule, int place) => Expect(PityType.Customize, rarity, rule.Chance, isHelped: place == 0);

    private DropOdds ExpectExtra(RarityType rarity, CustomizeItemType kind, ResourceControlledSetting extra) =>
        Expect(RewardMainSettings.GetPityType(kind), rarity, extra.Chance, extra.IsPityTimer);

    private void RollExtra(RarityType rarity, CustomizeItemType kind, ResourceControlledSetting extra)
    {
        var record = Record(RewardCardKind.Controlled, rarity, $"{kind}");
        if (cards.Exists(card => card.Item.CustomizationItemType == kind)) return;

        var prospect = ExpectExtra(rarity, kind, extra);
        if (extra.IsPityTimer) LookFor(prospect.Type, rarity);
        if (!Roll(prospect, record)) return;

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

    /// <summary>Picks a random item, preferably one that isn't on another card yet and isn't protected.</summary>
    private CustomizationItemData CreateUniqueRewardCustomizeData(IReadOnlyList<ChestDrop> drops, IReadOnlyList<float> chances, RewardCardRecord record)
    {
        List<ChestDrop> unique = [.. drops.Where(drop => !IsDrawn(drop.Item) && !IsProtected(drop))];
        if (unique.Count > 0) drops = unique;

        int turnedDown = -1;
        for (int repeats = 0; ; repeats++)
        {
            int index = drops.Count > 1 ? Rnd.Random(0, drops.Count, except: turnedDown) : 0;
            var item = drops[index].Item;
            if (chances.Count == 0 || repeats == MaxRedraws || !IsTryToRepeatedItem(item, chances, record))
                return item;
            turnedDown = index;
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
    /// Whether the player owns an item and can't get it again. Faster than <see cref="ChestSettings.IsDoubleProtected"/>, because the
    /// result for each rarity is cached.
    /// </summary>
    private bool IsProtected(ChestDrop drop)
    {
        if (!drop.Entry.IsDoubleProtected || !drop.Item.IsOwned()) return false;
        if (!isAllOwned.TryGetValue(drop.Entry.RarityType, out bool isAll))
            isAllOwned[drop.Entry.RarityType] = isAll = chest.IsAllOwned(drop.Entry.RarityType);
        return !isAll;
    }
}

/// <summary>Chances that the player's next chest contains anything of a rarity, from 0 to 1.</summary>
/// <param name="Item">Chance of at least one item, even if the player already owns it.</param>
/// <param name="Dust">Chance of dust.</param>
public readonly record struct ChestChances(double Item, double Dust);
