using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// The shop section that gives away small rewards. The player can claim each item once for free. If the game has adverts, the player can
/// claim the item again by watching one.
/// </summary>
internal sealed class FreeStall(DynamicShopSection section, FreeSectionSettings settings) : TimedStall(section)
{
    /// <summary>Suffix of reward types that stand for a random upgrade card, such as "RareRes" for a rare one.</summary>
    private const string CardSuffix = "Res";

    protected override DateTime LastReset { get => Data.FreeSectionLastReset; set => Data.FreeSectionLastReset = value; }

    private ResourceSettings Resources => settings.ResourceSettings.Record;

    public override IReadOnlyList<ShopLot> GetLots() => [.. Data.SavedFreeShopLots.Select(CreateLot).OfType<ShopLot>()];

    private protected override void PickLots()
    {
        List<FreeLotData> lots = [];
        for (int i = 0; i < settings.LotsInSection; i++)
        {
            List<FreeItem> availableItems = [.. settings.ItemsBlock.Items.Where(item => Data.ShownFreeLots.GetValueOrDefault(item.Type) < item.Amount)];
            if (availableItems.Count == 0)
            {
                // All quotas are used up, so reset them.
                Data.ShownFreeLots = [];
                Data.ShownResourceFreeLots = [];
                availableItems = [.. settings.ItemsBlock.Items];
            }

            string type = availableItems.GetRandomElement()!.Type;
            Data.ShownFreeLots[type] = Data.ShownFreeLots.GetValueOrDefault(type) + (IsCard(type) ? 1 : GetAmount(type));
            lots.Add(PickContent(type));
        }

        Data.SavedFreeShopLots = lots;
    }

    private static bool IsCard(string type) => type.Contains(CardSuffix, StringComparison.Ordinal);

    private FreeLotData PickContent(string type)
    {
        if (!IsCard(type)) return new() { Type = type, LotContent = type };
        if (PickCard(type) is { } card) return new() { Type = type, LotContent = $"{card}" };
        return new() { Type = nameof(ResourceType.Coins), LotContent = nameof(ResourceType.Coins) };
    }

    /// <summary>
    /// Picks a usable upgrade card that hasn't been offered since the quotas were last reset. Returns null if there is none.
    /// </summary>
    private ResourceType? PickCard(string type)
    {
        var rarity = Enum.Parse<RarityType>(type.Replace(CardSuffix, "", StringComparison.Ordinal));
        if (!Data.ShownResourceFreeLots.TryGetValue(rarity, out var shownCards))
            Data.ShownResourceFreeLots[rarity] = shownCards = [];

        List<ResourceType> cards = [.. Cards.FindUsable(Resources, rarity).Except(shownCards)];
        if (cards.Count == 0) return null;

        shownCards.Add(cards.GetRandomElement());
        return shownCards[^1];
    }

    private int GetAmount(string type) => settings.LotConfig.FirstOrDefault(item => item.Type == type)?.Amount ?? 0;

    /// <summary>Creates a shop item from its saved data. Returns null if the game no longer has the contents.</summary>
    private ShopLot? CreateLot(FreeLotData saved)
    {
        var isResource = Enum.TryParse<ResourceType>(saved.LotContent, out var resource);
        bool isCard = isResource && Upgrade.Find(resource) is not null;

        ShopLot? lot;
        if (isCard) lot = Cards.CreateLot(resource, Resources, settings.ResourceLotConfig);
        else if (isResource) lot = CreateCurrencyLot(resource);
        else lot = CreateChestOrGiftLot(saved.LotContent);
        if (lot is null) return null;

        return lot with
        {
            Price = settings.PriceTextLocalizationKey,
            ReceivedForFree = true,
            Sale = new LotSale(saved, isCard ? resource : null),
        };
    }

    /// <summary>
    /// Creates a shop item that contains a currency, or returns null if the amount would be 0. The amount depends on the player's highest
    /// unlocked arena.
    /// </summary>
    private ShopLot? CreateCurrencyLot(ResourceType currency)
    {
        var arena = SettingsProvider.GetArenaMultiplierSettings(ProfileManager.Profile.OpenedArenas.Max());
        int baseAmount = GetAmount($"{currency}");
        float multiplier = currency switch
        {
            ResourceType.Coins => arena.CoinsMultiplier,
            ResourceType.Gems => arena.GemsMultiplier,
            ResourceType.Dust => arena.DustMultiplier,
            _ => 0,
        };
        int amount = (int)(baseAmount * multiplier);
        if (amount == 0) return null;

        string image = settings.ShopSprites.Record.ResourceSprites.First(sprite => sprite.Resource == currency).Image;
        return CreateLot($"{currency}", $"resName_{currency}", image, $"{amount}");
    }

    /// <summary>Creates a shop item that contains a chest or a gift, or returns null if the game has none with this name.</summary>
    private ShopLot? CreateChestOrGiftLot(string name)
    {
        if (Enum.TryParse<ChestType>(name, ignoreCase: true, out var chest) && SettingsProvider.GetChestSettings(chest) is { } box)
            return CreateLot(name, box.NameLabel, box.Sprite);
        if (Enum.TryParse<GiftType>(name, ignoreCase: true, out var gift) && SettingsProvider.GetGiftSettings(gift) is { } parcel)
            return CreateLot(name, parcel.NameLabel, parcel.Sprite);
        return null;
    }

    private ShopLot CreateLot(string content, string name, string image, string amount = "") => new()
    {
        Id = content,
        DisplayName = name,
        LotContent = content,
        Currency = "",
        Amount = amount,
        Price = "",
        ItemImage = image,
    };

    /// <summary>Availability of a free shop item.</summary>
    /// <param name="Saved">Saved data of the item.</param>
    /// <param name="Card">
    /// The upgrade card being given away, or null for other contents. The item becomes unavailable when the player can no longer use the
    /// card.
    /// </param>
    private sealed record LotSale(FreeLotData Saved, ResourceType? Card) : ILotSale
    {
        public bool IsOpen => !Saved.IsClaimed
            && !(Saved.IsADSReward && !AppState.HasAdverts)
            && Data.SavedFreeShopLots.Contains(Saved)
            && (Card is not { } card || Upgrade.IsUsable(card));

        public bool NeedsAdvert => Saved.IsADSReward;

        /// <summary>
        /// Marks the item as claimed. If the game has adverts, the item stays available after the first claim and requires an advert for
        /// the second.
        /// </summary>
        public void Take()
        {
            if (Saved.IsADSReward || !AppState.HasAdverts) Saved.IsClaimed = true;
            else Saved.IsADSReward = true;
        }
    }
}
