using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The cards of one gift. It holds so many pieces of materials on so many cards; each card is offered to the rarest rarity first, then to the next. Beside
/// them it holds cards that always come, coins and gems.
/// </summary>
/// <param name="arena">In which it was won.</param>
internal sealed class GiftDraw(GiftSettings gift, ProfileData profile, int arena) : RewardDraw(gift, SettingsProvider.GetGiftMainSettings(), profile)
{
    private readonly List<Card> cards = [];
    private readonly int pieces = gift.BaseResourceNumber + gift.GetArenaResourceBonus(arena);

    public GiftResourceData[] Draw()
    {
        int places = gift.CardsNumber + GiftSettings.OfArena(gift.ArenaCardBonus, arena);
        foreach (var rarity in rarities)
        {
            var rule = gift.RaritySetting[rarity];
            LookFor(PityType.Resource, rarity);
            for (int free = places; free > 0; free--)
            {
                var record = Record(RewardCardKind.Random, rarity);
                if (!Roll(Expect(PityType.Resource, rarity, rule.Chance, isHelped: true), record) && rarity != RarityType.Normal) continue;
                places--;
                AddMaterial(rule, record, takesAll: rarity == RarityType.Normal && free == 1);
            }
            for (int i = 0; i < rule.ResourceCard; i++) AddMaterial(rule, Record(RewardCardKind.Guaranteed, rarity), takesAll: false);
            foreach (var (resource, extra) in rule.ControlledResource) RollExtra(rarity, resource, extra);
        }
        DistributeRemainingResourcesByCards();
        Finish($"\nPieces: {pieces}; on cards: {CountPieces()}");
        var given = cards.Select(static card => GiftResourceData.Of(card.Type, card.Record.Rarity, card.Record.ResultValue)).ToLookup(static card => card.Type == ResourceType.Coins);
        return [.. given[false], .. given[true].GroupBy(static card => card.Rarity).Select(static coins => coins.First() with { Value = coins.Sum(static card => card.Value) })];
    }

    /// <summary>Any material of this rarity that the player can use.</summary>
    public static ResourceType GetRandomResourceType(RarityType rarity) => GetMaterials(rarity).GetRandomElement();

    /// <summary>Where all that he has is at its last level it may be any of that: he gets coins for it.</summary>
    private static IReadOnlyList<ResourceType> GetMaterials(RarityType rarity)
    {
        var all = SettingsProvider.GetResourceSettings().GetResourcesByRarity()[rarity];
        return all.Exists(Upgrade.IsWanted) ? all.FindAll(Upgrade.IsWanted) : all.FindAll(static material => Upgrade.Find(material) is { Level: > 0 });
    }

    private void RollExtra(RarityType rarity, ResourceType resource, ResourceControlledSetting extra)
    {
        var record = Record(RewardCardKind.Controlled, rarity, $"{resource}");
        if (cards.Exists(card => card.Type == resource)) return;
        var type = RewardMainSettings.GetPityType(resource);
        if (extra.IsPityTimer) LookFor(type, rarity);
        if (!Roll(Expect(type, rarity, extra.Chance, extra.IsPityTimer), record)) return;
        int more = resource == ResourceType.Coins ? GiftSettings.OfArena(gift.ArenaCoinsBonus, arena).ExtraCoins[(int)rarity] : 0;
        Add(resource, extra.Value + more, record);
    }

    private void AddMaterial(GiftSettingData rule, RewardCardRecord record, bool takesAll)
    {
        var type = GetRandomResourceType(rule, record);
        Add(type, GetResourceValue(rule.MinMax, record.Rarity, takesAll), record);
    }

    private void Add(ResourceType type, int amount, RewardCardRecord record)
    {
        record.SetResult($"{type}", amount);
        cards.Add(new(type, record));
    }

    /// <summary>Another one on each card, as long as there are enough.</summary>
    private ResourceType GetRandomResourceType(GiftSettingData rule, RewardCardRecord record)
    {
        var materials = GetMaterials(record.Rarity);
        List<ResourceType> free = [.. materials.Except(rule.ControlledResource.Keys).Except(cards.Select(static card => card.Type))];
        if (free.Count > 0) materials = free;
        int turnedDown = -1;
        for (int repeats = 0; ; repeats++)
        {
            int index = materials.Count > 1 ? Rnd.Random(0, materials.Count, except: turnedDown) : 0;
            var type = materials[index];
            if (rule.RepeatSettings.Count == 0 || repeats == MaxRedraws || !IsTryToRepeatedItem(type, rule.RepeatSettings, record)) return type;
            turnedDown = index;
        }
    }

    private bool IsTryToRepeatedItem(ResourceType type, IReadOnlyList<float> chances, RewardCardRecord record) =>
        IsTryToRepeatedItem($"{type}", RepeatDataStorage.GetRepeatCount(type), chances, count => RepeatDataStorage.SetRepeatCount(type, count), record);

    /// <summary>Many gifts together are fair. Where nothing is laid down, luck shares out what is left.</summary>
    private int GetResourceValue(ValueData range, RarityType rarity, bool takesAll)
    {
        int amount = GiftResValueStack.Take(Profile.GiftResPregeneratedStack, gift.NameLabel, rarity, gift.StackSize, gift.StackResourceValues[rarity], range);
        if (amount == 0)
        {
            int rest = pieces - CountPieces();
            amount = takesAll || rest < range.Min ? rest : Rnd.Random(range.Min, Math.Min(range.Max, rest));
        }
        return Math.Max(1, DistributeExcessValues(amount, range, rarity));
    }

    /// <summary>What is too much for one card goes to others of its rarity, and what it lacks comes from them.</summary>
    private int DistributeExcessValues(int amount, ValueData range, RarityType rarity)
    {
        int fit = Math.Clamp(amount, range.Min, range.Max), excess = amount - fit;
        foreach (var card in cards.Where(card => card.Record.Rarity == rarity && card.IsMaterial))
        {
            int before = card.Record.ResultValue;
            card.Record.ResultValue = Math.Clamp(before + excess, Math.Min(before, range.Min), Math.Max(before, range.Max));
            excess -= card.Record.ResultValue - before;
        }
        return fit + Math.Min(0, excess);
    }

    /// <summary>No piece is lost: the normal cards share the rest, or one more card has it.</summary>
    private void DistributeRemainingResourcesByCards()
    {
        int rest = pieces - CountPieces();
        if (rest <= 0) return;
        Card[] normal = [.. cards.Where(static card => card.Record.Rarity == RarityType.Normal && card.IsMaterial)];
        if (normal.Length == 0)
        {
            var record = Record(RewardCardKind.Guaranteed, RarityType.Normal);
            Add(GetRandomResourceType(gift.RaritySetting[RarityType.Normal], record), rest, record);
            return;
        }
        for (int i = 0; i < normal.Length; i++) normal[i].Record.ResultValue += rest / normal.Length + (i == 0 ? rest % normal.Length : 0);
    }

    /// <summary>Without what lies beside the cards.</summary>
    private int CountPieces() => cards.Where(static card => card.Record.Kind != RewardCardKind.Controlled).Sum(static card => card.Record.ResultValue);

    private sealed record Card(ResourceType Type, RewardCardRecord Record)
    {
        public bool IsMaterial => !SettingsProvider.GetResourceSettings().Currency.Contains(Type);
    }
}
