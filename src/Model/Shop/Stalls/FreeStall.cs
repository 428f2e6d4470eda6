using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Gives small things away: each once for nothing and once more for an advert, if there are any. Over a round each kind comes as often as its quota says: so many
/// lots of cards, so much of all else.
/// </summary>
internal sealed class FreeStall(DynamicShopSection section, FreeSectionSettings settings) : TimedStall(section)
{
    private const string CardSuffix = "Res";

    protected override DateTime LastReset { get => Data.FreeSectionLastReset; set => Data.FreeSectionLastReset = value; }

    private ResourceSettings Resources => settings.ResourceSettings.Record;

    public override IReadOnlyList<ShopLot> GetLots() => [.. Data.SavedFreeShopLots.Select(Make).OfType<ShopLot>()];

    private protected override void DrawLots()
    {
        List<FreeLotData> lots = [];
        for (int i = 0; i < settings.LotsInSection; i++)
        {
            List<FreeItem> left = [.. settings.ItemsBlock.Items.Where(item => Data.ShownFreeLots.GetValueOrDefault(item.Type) < item.Amount)];
            if (left.Count == 0)
            {
                (Data.ShownFreeLots, Data.ShownResourceFreeLots) = ([], []);
                left = [.. settings.ItemsBlock.Items];
            }
            string type = left.GetRandomElement()!.Type;
            Data.ShownFreeLots[type] = Data.ShownFreeLots.GetValueOrDefault(type) + (IsCard(type) ? 1 : GetAmount(type));
            lots.Add(!IsCard(type) ? new() { Type = type, LotContent = type }
                : DrawCard(type) is { } card ? new() { Type = type, LotContent = $"{card}" }
                : new() { Type = nameof(ResourceType.Coins), LotContent = nameof(ResourceType.Coins) });
        }
        Data.SavedFreeShopLots = lots;
    }

    private static bool IsCard(string type) => type.Contains(CardSuffix, StringComparison.Ordinal);

    /// <summary>None comes twice in a round.</summary>
    private ResourceType? DrawCard(string type)
    {
        var rarity = Enum.Parse<RarityType>(type.Replace(CardSuffix, "", StringComparison.Ordinal));
        if (!Data.ShownResourceFreeLots.TryGetValue(rarity, out var shown)) Data.ShownResourceFreeLots[rarity] = shown = [];
        List<ResourceType> cards = [.. Cards.Find(Resources, rarity).Except(shown)];
        if (cards.Count == 0) return null;
        shown.Add(cards.GetRandomElement());
        return shown[^1];
    }

    private int GetAmount(string type) => settings.LotConfig.FirstOrDefault(item => item.Type == type)?.Amount ?? 0;

    /// <summary>Nothing for what the game no longer gives away.</summary>
    private ShopLot? Make(FreeLotData saved)
    {
        var isResource = Enum.TryParse<ResourceType>(saved.LotContent, out var resource);
        bool isCard = isResource && Upgrade.Find(resource) is not null;
        var lot = isCard ? Cards.Make(resource, Resources, settings.ResourceLotConfig)
            : isResource ? MakeCurrency(resource)
            : MakeThing(saved.LotContent);
        return lot is null ? null : lot with
        {
            Price = settings.PriceTextLocalizationKey,
            ReceivedForFree = true,
            Sale = new LotSale(saved, isCard ? resource : null),
        };
    }

    /// <summary>The higher the arena, the more.</summary>
    private ShopLot? MakeCurrency(ResourceType currency)
    {
        var arena = SettingsProvider.GetArenaMultiplierSettings(ProfileManager.Profile.OpenedArenas.Max());
        int amount = (int)(GetAmount($"{currency}") * (currency switch
        {
            ResourceType.Coins => arena.CoinsMultiplier,
            ResourceType.Gems => arena.GemsMultiplier,
            ResourceType.Dust => arena.DustMultiplier,
            _ => 0,
        }));
        return amount == 0 ? null : Make($"{currency}", $"resName_{currency}",
            settings.ShopSprites.Record.ResourceSprites.First(sprite => sprite.Resource == currency).Image, $"{amount}");
    }

    private ShopLot? MakeThing(string name) =>
        Enum.TryParse<ChestType>(name, ignoreCase: true, out var chest) && SettingsProvider.GetChestSettings(chest) is { } box ? Make(name, box.NameLabel, box.Sprite)
        : Enum.TryParse<GiftType>(name, ignoreCase: true, out var gift) && SettingsProvider.GetGiftSettings(gift) is { } parcel ? Make(name, parcel.NameLabel, parcel.Sprite)
        : null;

    private ShopLot Make(string content, string name, string image, string amount = "") => new()
    {
        Id = content,
        DisplayName = name,
        LotContent = content,
        Currency = "",
        Amount = amount,
        Price = "",
        ItemImage = image,
    };

    /// <param name="Card">One that has become useless is as good as taken.</param>
    private sealed record LotSale(FreeLotData Saved, ResourceType? Card) : ILotSale
    {
        public bool IsOpen => !Saved.IsClaimed && !(Saved.IsADSReward && !AppState.HasAdverts) && Data.SavedFreeShopLots.Contains(Saved) && (Card is not { } card || Upgrade.IsWanted(card));

        public bool NeedsAdvert => Saved.IsADSReward;

        public void Take()
        {
            if (Saved.IsADSReward || !AppState.HasAdverts) Saved.IsClaimed = true;
            else Saved.IsADSReward = true;
        }
    }
}
