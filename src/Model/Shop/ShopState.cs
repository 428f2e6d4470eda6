using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Current state of the shop: its sections, whether the player has seen them, and which chests are for sale.</summary>
public static class ShopState
{
    /// <summary>
    /// Raised when a section has been restocked or the player has claimed a free item. Not raised when the player looks at a section.
    /// </summary>
    public static event Action? SeenSectionsChanged;

    public static ShopData Data => ProfileManager.Profile.ShopData;

    /// <summary>All sections of the shop, from left to right, including empty ones.</summary>
    public static IReadOnlyList<Stall> Stalls => field ??= [.. SettingsProvider.GetShopSettings().Sections.Select(Stall.Create)];

    /// <summary>The store that handles purchases of offers and items sold for real money.</summary>
    public static IStore Store
    {
        get => field ??= Listen(new GemStore());
        set
        {
            field?.Answered -= OnAnswered;
            field = Listen(value);
        }
    }

    /// <summary>Whether a section has been restocked since the player last looked at it.</summary>
    public static bool HasUnseenDynamicSection =>
        Stalls.Any(static stall => stall is TimedStall { HasAnyLots: true } && !IsSectionSeen(stall.Section.SectionName));

    public static bool IsAnyResetDue => Stalls.Any(static stall => stall is TimedStall { IsResetDue: true });

    /// <summary>Whether the shop has an item that the player can claim for free or by watching an advert.</summary>
    public static bool HasFreeLot => FindStall(PriceCurrency.Free)?.GetLots().Any(static lot => lot.IsActive) == true;

    private static ChestStall ChestStall => Stalls.OfType<ChestStall>().First();

    /// <summary>
    /// Returns the section that sells the given currency or, for <see cref="PriceCurrency.Free"/>, the one that gives items away. Returns
    /// null for <see cref="PriceCurrency.Any"/>.
    /// </summary>
    public static Stall? FindStall(PriceCurrency type) =>
        type == PriceCurrency.Any ? null : Stalls.FirstOrDefault(stall => stall.Section.SectionType == type);

    /// <summary>Whether the player has looked at the given section since it was last restocked.</summary>
    public static bool IsSectionSeen(string sectionName) => Data.SeenSections?.GetValueOrDefault(sectionName) == true;

    public static void MarkSectionSeen(string sectionName) => (Data.SeenSections ??= [])[sectionName] = true;

    public static void MarkSectionUnseen(string sectionName)
    {
        (Data.SeenSections ??= [])[sectionName] = false;
        RaiseSeenSectionsChanged();
    }

    /// <summary>Whether the shop ever sells the given chest, even if it isn't for sale at the moment.</summary>
    public static bool IsChestSoldInSection(ChestType chest) => ChestStall.SoldChests.Contains(chest);

    public static bool IsChestInCurrentSection(ChestType chest) => ChestStall.CurrentChests.Contains(chest);

    public static IReadOnlyList<ChestType> GetCurrentChestSectionChests() => ChestStall.CurrentChests;

    /// <summary>Returns how long the given chest remains for sale. If it isn't for sale, returns the time until it is.</summary>
    public static TimeSpan GetChestSectionTimeLeft(ChestType chest) => ChestStall.GetTimeLeft(chest);

    internal static void RaiseSeenSectionsChanged() => SeenSectionsChanged.Raise();

    private static IStore Listen(IStore store)
    {
        store.Answered += OnAnswered;
        return store;
    }

    /// <summary>Handles the store's response to the purchase of an offer or an item sold for real money.</summary>
    private static void OnAnswered(StoreAnswer answer)
    {
        if (SettingsProvider.GetShopSettings().FindOfferLot(answer.Product) is { } offer)
        {
            offer.HandleAnswer(answer);
            return;
        }
        if (answer.Settle is not { } settle) return;
        var lots = Stalls.Select(static stall => stall.Section).OfType<StaticShopSection>().SelectMany(static section => section.Lots);
        lots.OfType<IAPShopLot>().FirstOrDefault(lot => lot.Id == answer.Product)?.GrantContent(settle);
    }
}
