using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// A thing for sale: what it holds, what it costs, and the one place where it is bought. Files have those that are always the same; a <see cref="TimedStall"/>
/// makes the others, which tell how things stood then: ask for them again after <see cref="TimedStall.LotChanged"/>.
/// </summary>
[JsonDerivedType(typeof(ShopLot)), JsonDerivedType(typeof(IAPShopLot), nameof(IAPShopLot))]
public record ShopLot : IValidatable
{
    [JsonPropertyName("id")] public required string Id { get; init; }
    [TextKey] public required string DisplayName { get; init; }

    /// <summary>A resource, an item, a gift or a chest, by its name.</summary>
    public required string LotContent { get; init; }

    /// <summary>The resource that it costs; empty for what is free.</summary>
    public required string Currency { get; init; }

    /// <summary>Empty for a single thing.</summary>
    public required string Amount { get; init; }

    /// <summary>Of what is free, the key of the text that stands there instead.</summary>
    public required string Price { get; init; }

    [SpriteName] public required string ItemImage { get; init; }

    /// <summary>The key of what stands below its name when the player looks at it; empty for the usual.</summary>
    [JsonIgnore] public string AdditionalText { get; init; } = "";

    /// <summary>Of cards: how many the player has, and how many the next level takes.</summary>
    [JsonIgnore] public LotProgress? Progress { get; init; }

    /// <summary>Given away. Such a chest doesn't count for those that were bought.</summary>
    [JsonIgnore] public bool ReceivedForFree { get; init; }

    /// <summary>It can be bought, or taken, now. False for good once it is sold or its time is over.</summary>
    [JsonIgnore] public bool IsActive => Sale?.IsOpen ?? true;

    /// <summary>It was taken for nothing once; <see cref="Purchase"/> it after an advert.</summary>
    [JsonIgnore] public bool NeedsAdvert => Sale is { IsOpen: true, NeedsAdvert: true };

    /// <summary>What the price is paid with; null for what is free or costs money.</summary>
    [JsonIgnore] public ResourceType? Payment => Currency == "" ? null : Enum.Parse<ResourceType>(Currency);

    [JsonIgnore] public int Cost => Payment is null ? 0 : int.Parse(Price);

    /// <summary>How much of <see cref="Payment"/> the player lacks for it.</summary>
    [JsonIgnore] public int Missing => Payment is { } payment ? Math.Max(0, Cost - ProfileManager.GetResource(payment)) : 0;

    /// <summary>What it holds, to be shown. A gift is one thing here, and its cards once it is bought.</summary>
    [JsonIgnore] public virtual IReadOnlyList<IRewardItem> Contents => [Skin is { } skin ? LotContents.Of(skin) : LotContents.Find(LotContent)!(Count)];

    internal ILotSale? Sale { get; init; }

    /// <summary>The item that it holds. Some of different kinds have the same name.</summary>
    internal SkinObject? Skin { get; init; }

    protected int Count => Amount == "" ? 1 : int.Parse(Amount);

    protected virtual ResourceSpendPlace SpendPlace => new ShopSpendPlace(LotContent, Amount);

    /// <summary>Something was bought or taken, and is saved.</summary>
    public static event Action<ShopLot>? AnyLotBought;

    public bool CanAfford() => Missing == 0;

    /// <summary>
    /// Paid, given, marked as sold and saved in one step. Show it afterwards. Whoever has too little, or comes too late, keeps what he has.
    /// </summary>
    /// <returns>What was given; null if nothing happened.</returns>
    public virtual IReadOnlyList<GrantedReward>? Purchase() => IsActive && CanAfford() ? Give(Pay) : null;

    /// <summary>After an advert was watched for it: it is given even if its section has got other lots meanwhile.</summary>
    public IReadOnlyList<GrantedReward> PurchaseWatched() => Purchase() ?? Give(static () => { });

    public virtual IEnumerable<(string Property, string Problem)> Validate()
    {
        if (Amount != "" && !(int.TryParse(Amount, out int amount) && amount > 0)) yield return (nameof(Amount), "is no amount");
        if (LotContents.Find(LotContent) is null) yield return (nameof(LotContent), "is nothing that the game has");
        if (Currency == "") yield break;
        if (!Enum.TryParse<ResourceType>(Currency, out _)) yield return (nameof(Currency), "is no resource");
        if (!(int.TryParse(Price, out int price) && price > 0)) yield return (nameof(Price), "is no price");
    }

    protected IReadOnlyList<GrantedReward> Give(Action pay)
    {
        var contents = Contents;
        var booked = RewardLedger.Book(contents.SelectMany(static item => item is GiftRewardData gift ? RewardLedger.DrawGift(gift.Item) : [item]), () =>
        {
            pay();
            if (ReceivedForFree) return;
            foreach (var chest in contents.OfType<ChestRewardData>()) ChestProfile.AddMilestoneProgress(chest.Item, chest.Count);
        });
        AnyLotBought.Raise(this);
        if (ReceivedForFree) ShopState.RaiseSeenSectionsChanged();
        return booked;
    }

    private void Pay()
    {
        Sale?.Take();
        if (Payment is { } payment) ProfileManager.SpendResource(payment, Cost, SpendPlace);
    }
}

public readonly record struct LotProgress(int Owned, int Needed);

/// <summary>What a section knows of a lot that can't be had again and again.</summary>
internal interface ILotSale
{
    bool IsOpen { get; }

    bool NeedsAdvert => false;

    void Take();
}
