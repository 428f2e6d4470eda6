using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// An item or bundle that the shop sells or gives away. In a <see cref="TimedStall"/>, these objects are snapshots, so get them again after
/// <see cref="TimedStall.LotChanged"/>.
/// </summary>
[JsonDerivedType(typeof(ShopLot)), JsonDerivedType(typeof(IAPShopLot), nameof(IAPShopLot))]
public record ShopLot : IValidatable
{
    [JsonPropertyName("id")] public required string Id { get; init; }
    [TextKey] public required string DisplayName { get; init; }

    /// <summary>Name of the resource, customisation item, gift or chest that the player receives.</summary>
    public required string LotContent { get; init; }

    /// <summary>Name of the resource used as payment. Empty if the shop item is free or sold for real money.</summary>
    public required string Currency { get; init; }

    /// <summary>Quantity that the player receives, as a string. Empty for a single item.</summary>
    public required string Amount { get; init; }

    /// <summary>Price as a string. For free shop items, the text key of the label shown instead of a price.</summary>
    public required string Price { get; init; }

    [SpriteName] public required string ItemImage { get; init; }

    /// <summary>Text key of the rarity label in the purchase popup. Empty for the default label.</summary>
    [JsonIgnore] public string AdditionalText { get; init; } = "";

    /// <summary>The player's progress towards the next upgrade, or null if this isn't an upgrade card.</summary>
    [JsonIgnore] public LotProgress? Progress { get; init; }

    /// <summary>Whether the shop item is free. Free chests don't count towards the milestones for bought chests.</summary>
    [JsonIgnore] public bool ReceivedForFree { get; init; }

    /// <summary>Whether the shop item is still available. Becomes false when it is sold or its section is restocked.</summary>
    [JsonIgnore] public bool IsActive => Sale?.IsOpen ?? true;

    /// <summary>
    /// Whether the player has to watch an advert to claim the shop item, because they have already claimed it once. Call
    /// <see cref="PurchaseWatched"/> after the advert.
    /// </summary>
    [JsonIgnore] public bool NeedsAdvert => Sale is { IsOpen: true, NeedsAdvert: true };

    /// <summary>Resource used as payment, or null if the shop item is free or sold for real money.</summary>
    [JsonIgnore] public ResourceType? Payment => Currency == "" ? null : Enum.Parse<ResourceType>(Currency);

    /// <summary>Price in units of <see cref="Payment"/>, or 0 if the shop item is free or sold for real money.</summary>
    [JsonIgnore] public int Cost => Payment is null ? 0 : int.Parse(Price);

    /// <summary>How much more of the <see cref="Payment"/> resource the player needs to afford the shop item.</summary>
    [JsonIgnore] public int Missing => Payment is { } payment ? Math.Max(0, Cost - ProfileManager.GetResource(payment)) : 0;

    /// <summary>
    /// Rewards in the shop item. A gift counts as a single reward, because its cards aren't picked until the player buys it.
    /// </summary>
    [JsonIgnore] public virtual IReadOnlyList<IRewardItem> Contents => [Skin is { } skin ? LotContents.Of(skin) : LotContents.Find(LotContent)!(Count)];

    /// <summary>Availability of the shop item, or null if it is always for sale.</summary>
    internal ILotSale? Sale { get; init; }

    /// <summary>
    /// The customisation item being sold, or null for other contents. <see cref="LotContent"/> isn't enough to identify it, because items
    /// of different types can have the same name.
    /// </summary>
    internal SkinObject? Skin { get; init; }

    protected int Count => Amount == "" ? 1 : int.Parse(Amount);

    protected virtual ResourceSpendPlace SpendPlace => new ShopSpendPlace(LotContent, Amount);

    /// <summary>Raised after the player has bought or claimed any shop item.</summary>
    public static event Action<ShopLot>? AnyLotBought;

    /// <summary>Whether another object describes the same shop item.</summary>
    public bool IsSameItem(ShopLot other) => Id == other.Id && Currency == other.Currency;

    public bool CanAfford() => Missing == 0;

    /// <summary>
    /// Buys or claims the shop item: takes the payment, grants the contents, marks the item as sold and saves the profile, all in one step.
    /// The caller should then show the rewards to the player.
    /// </summary>
    /// <returns>The granted rewards, or null if the item is no longer available or the player can't afford it.</returns>
    public virtual IReadOnlyList<GrantedReward>? Purchase() => IsActive && CanAfford() ? Give(Pay) : null;

    /// <summary>
    /// Claims the shop item after the player has watched an advert for it. Works even if the section has been restocked in the meantime.
    /// </summary>
    public IReadOnlyList<GrantedReward> PurchaseWatched() => Purchase() ?? Give(static () => { });

    public virtual IEnumerable<(string Property, string Problem)> Validate()
    {
        if (Amount != "" && !(int.TryParse(Amount, out int amount) && amount > 0))
            yield return (nameof(Amount), "must be empty or a whole number above 0");
        if (LotContents.Find(LotContent) is null)
            yield return (nameof(LotContent), "isn't the name of a resource, item, gift or chest");
        if (Currency == "") yield break;

        if (!Enum.TryParse<ResourceType>(Currency, out _)) yield return (nameof(Currency), "isn't a resource");
        if (!(int.TryParse(Price, out int price) && price > 0))
            yield return (nameof(Price), "must be a whole number above 0");
    }

    /// <summary>Grants the contents and returns the rewards that the player has received. Gifts are opened immediately.</summary>
    /// <param name="pay">Callback that completes the payment. Called in the same step, just before the contents are granted.</param>
    protected IReadOnlyList<GrantedReward> Give(Action pay)
    {
        var contents = Contents;
        var rewards = contents.SelectMany(static item => item is GiftRewardData gift ? RewardLedger.DrawGift(gift.Item) : [item]);
        var granted = RewardLedger.Grant(rewards, () =>
        {
            pay();
            if (ReceivedForFree) return;
            foreach (var chest in contents.OfType<ChestRewardData>()) ChestProfile.AddMilestoneProgress(chest.Item, chest.Count);
        });

        AnyLotBought.Raise(this);
        if (ReceivedForFree) ShopState.RaiseSeenSectionsChanged();
        return granted;
    }

    private void Pay()
    {
        Sale?.Take();
        if (Payment is { } payment) ProfileManager.SpendResource(payment, Cost, SpendPlace);
    }
}

/// <summary>How many upgrade cards the player owns, and how many the next upgrade needs.</summary>
public readonly record struct LotProgress(int Owned, int Needed);

/// <summary>Availability of a shop item that isn't always for sale.</summary>
internal interface ILotSale
{
    /// <summary>Whether the shop item is still available.</summary>
    bool IsOpen { get; }

    /// <summary>Whether the player has to watch an advert to claim the shop item.</summary>
    bool NeedsAdvert => false;

    /// <summary>Called when the player buys or claims the shop item.</summary>
    void Take();
}
