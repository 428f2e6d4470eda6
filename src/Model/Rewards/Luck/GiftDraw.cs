using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// Picks the cards of one gift at random, and distributes a fixed number of upgrade materials among them. Each random card is rolled for
/// the highest rarity first, then for each lower one, down to normal. Guaranteed cards and extra cards, such as coins and gems, are added
/// on top.
/// </summary>
/// <param name="gift">Settings of the gift.</param>
/// <param name="profile">Profile with the pity timers.</param>
/// <param name="arena">Arena in which the gift was won. 1 is the first arena.</param>
internal sealed class GiftDraw(GiftSettings gift, ProfileData profile, int arena) : RewardDraw(gift, SettingsProvider.GetGiftMainSettings(), profile)
{
    private readonly List<Card> cards = [];

    /// <summary>Total number of upgrade materials on all cards, excluding extra cards.</summary>
    private readonly int materialCount = gift.BaseResourceNumber + gift.GetArenaResourceBonus(arena);

    public GiftResourceData[] Draw()
    {
        int undrawn = gift.CardsNumber + GiftSettings.GetForArena(gift.ArenaCardBonus, arena);
        foreach (var rarity in rarities)
        {
            var rule = gift.RaritySetting[rarity];
            CountOpening(PityType.Resource, rarity);
            for (int rollsLeft = undrawn; rollsLeft > 0; rollsLeft--)
            {
                var record = Record(RewardCardKind.Random, rarity);
                if (!Roll(GetOdds(PityType.Resource, rarity, rule.Chance, usesPityTimer: true), record) && rarity != RarityType.Normal)
                    continue;
                undrawn--;
                AddMaterial(rule, record, takesRest: rarity == RarityType.Normal && rollsLeft == 1);
            }

            for (int i = 0; i < rule.ResourceCard; i++) AddMaterial(rule, Record(RewardCardKind.Guaranteed, rarity), takesRest: false);
            foreach (var (resource, extra) in rule.ControlledResource) RollExtra(rarity, resource, extra);
        }

        DistributeRemainingResourcesByCards();
        Finish($"\nPieces: {materialCount}; on cards: {CountMaterials()}");

        // Merge the coins of each rarity into one card.
        var given = cards
            .Select(static card => GiftResourceData.Create(card.Type, card.Record.Rarity, card.Record.ResultValue))
            .ToLookup(static card => card.Type == ResourceType.Coins);
        var coins = given[true]
            .GroupBy(static card => card.Rarity)
            .Select(static same => same.First() with { Value = same.Sum(static card => card.Value) });
        return [.. given[false], .. coins];
    }

    /// <summary>Picks a random upgrade material of the given rarity, preferably one that the player can use.</summary>
    public static ResourceType GetRandomResourceType(RarityType rarity) => GetMaterials(rarity).GetRandomElement();

    /// <summary>
    /// Returns the upgrade materials of the given rarity that the player can use. If there are none, returns those for fully upgraded
    /// items, which are later converted into coins.
    /// </summary>
    private static IReadOnlyList<ResourceType> GetMaterials(RarityType rarity)
    {
        var all = SettingsProvider.GetResourceSettings().GetResourcesByRarity()[rarity];
        return all.Exists(Upgrade.IsUsable) ? all.FindAll(Upgrade.IsUsable) : all.FindAll(static material => Upgrade.Find(material) is { Level: > 0 });
    }

    private void RollExtra(RarityType rarity, ResourceType resource, ResourceControlledSetting extra)
    {
        var record = Record(RewardCardKind.Controlled, rarity, $"{resource}");
        if (cards.Exists(card => card.Type == resource)) return;

        var type = RewardMainSettings.GetPityType(resource);
        if (extra.IsPityTimer) CountOpening(type, rarity);
        if (!Roll(GetOdds(type, rarity, extra.Chance, extra.IsPityTimer), record)) return;

        int arenaBonus = resource == ResourceType.Coins ? GiftSettings.GetForArena(gift.ArenaCoinsBonus, arena).ExtraCoins[(int)rarity] : 0;
        Add(resource, extra.Value + arenaBonus, record);
    }

    private void AddMaterial(GiftSettingData rule, RewardCardRecord record, bool takesRest)
    {
        var type = GetRandomResourceType(rule, record);
        Add(type, GetResourceValue(rule.MinMax, record.Rarity, takesRest), record);
    }

    private void Add(ResourceType type, int amount, RewardCardRecord record)
    {
        record.SetResult($"{type}", amount);
        cards.Add(new(type, record));
    }

    /// <summary>Picks a random upgrade material, preferably one that isn't on another card yet.</summary>
    private ResourceType GetRandomResourceType(GiftSettingData rule, RewardCardRecord record)
    {
        var materials = GetMaterials(record.Rarity);
        List<ResourceType> unusedMaterials = [.. materials.Except(rule.ControlledResource.Keys).Except(cards.Select(static card => card.Type))];
        if (unusedMaterials.Count > 0) materials = unusedMaterials;

        int rejectedIndex = -1;
        for (int rejections = 0; ; rejections++)
        {
            int index = materials.Count > 1 ? Rnd.Random(0, materials.Count, except: rejectedIndex) : 0;
            var type = materials[index];
            if (rule.RepeatSettings.Count == 0 || rejections == MaxRedraws || !IsTryToRepeatedItem(type, rule.RepeatSettings, record))
                return type;
            rejectedIndex = index;
        }
    }

    private bool IsTryToRepeatedItem(ResourceType type, IReadOnlyList<float> chances, RewardCardRecord record) =>
        IsTryToRepeatedItem($"{type}", RepeatDataStorage.GetRepeatCount(type), chances, count => RepeatDataStorage.SetRepeatCount(type, count), record);

    /// <summary>
    /// Returns the number of upgrade materials for a new card. Uses pre-generated amounts, which even out luck over several gifts. If the
    /// gift type has none, the number is random.
    /// </summary>
    private int GetResourceValue(ValueData range, RarityType rarity, bool takesRest)
    {
        int amount = GiftResValueStack.Take(Profile.GiftResPregeneratedStack, gift.NameLabel, rarity, gift.StackSize, gift.StackResourceValues[rarity], range);
        if (amount == 0)
        {
            int rest = materialCount - CountMaterials();
            amount = takesRest || rest < range.Min ? rest : Rnd.Random(range.Min, Math.Min(range.Max, rest));
        }
        return Math.Max(1, DistributeExcessValues(amount, range, rarity));
    }

    /// <summary>
    /// Clamps the number of materials on a new card to the given range, and adjusts other cards of the same rarity to make up the
    /// difference.
    /// </summary>
    private int DistributeExcessValues(int amount, ValueData range, RarityType rarity)
    {
        int limitedAmount = Math.Clamp(amount, range.Min, range.Max);
        int excess = amount - limitedAmount;
        foreach (var card in cards.Where(card => card.Record.Rarity == rarity && card.IsMaterial))
        {
            int before = card.Record.ResultValue;
            card.Record.ResultValue = Math.Clamp(before + excess, Math.Min(before, range.Min), Math.Max(before, range.Max));
            excess -= card.Record.ResultValue - before;
        }
        return limitedAmount + Math.Min(0, excess);
    }

    /// <summary>Distributes the remaining materials among the cards of normal rarity, or adds a card for them if there are none.</summary>
    private void DistributeRemainingResourcesByCards()
    {
        int rest = materialCount - CountMaterials();
        if (rest <= 0) return;

        Card[] normal = [.. cards.Where(static card => card.Record.Rarity == RarityType.Normal && card.IsMaterial)];
        if (normal.Length == 0)
        {
            var record = Record(RewardCardKind.Guaranteed, RarityType.Normal);
            Add(GetRandomResourceType(gift.RaritySetting[RarityType.Normal], record), rest, record);
            return;
        }
        for (int i = 0; i < normal.Length; i++)
            normal[i].Record.ResultValue += rest / normal.Length + (i == 0 ? rest % normal.Length : 0);
    }

    /// <summary>Returns the number of upgrade materials on all cards, excluding extra cards.</summary>
    private int CountMaterials() => cards.Where(static card => card.Record.Kind != RewardCardKind.Controlled).Sum(static card => card.Record.ResultValue);

    private sealed record Card(ResourceType Type, RewardCardRecord Record)
    {
        public bool IsMaterial => !SettingsProvider.GetResourceSettings().Currency.Contains(Type);
    }
}
