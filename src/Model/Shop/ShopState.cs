using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>The shop as it is now: its stalls, what the player has seen of them, and which chests are for sale.</summary>
public static class ShopState
{
    /// <summary>A section has something new, or something free was taken. Not that the player has looked: what is marked as new stays so while he does.</summary>
    public static event Action? SeenSectionsChanged;

    public static ShopData Data => ProfileManager.Profile.ShopData;

    /// <summary>From left to right; also those that have nothing for sale just now.</summary>
    public static IReadOnlyList<Stall> Stalls => field ??= [.. SettingsProvider.GetShopSettings().Sections.Select(Stall.Open)];

    /// <summary>Where offers and lots for money are bought.</summary>
    public static IStore Store
    {
        get => field ??= Listen(new GemStore());
        set
        {
            field?.Answered -= OnAnswered;
            field = Listen(value);
        }
    }

    /// <summary>A section has something that the player hasn't looked at.</summary>
    public static bool HasUnseenDynamicSection => Stalls.Any(static stall => stall is TimedStall { HasAnyLots: true } && !IsSectionSeen(stall.Section.SectionName));

    public static bool IsAnyResetDue => Stalls.Any(static stall => stall is TimedStall { IsResetDue: true });

    /// <summary>Something can be taken for nothing, or for an advert.</summary>
    public static bool HasFreeLot => FindStall(PriceCurrency.Free)?.GetLots().Any(static lot => lot.IsActive) == true;

    private static ChestStall ChestStall => Stalls.OfType<ChestStall>().First();

    /// <summary>The one that gives something away, or sells a currency; null for <see cref="PriceCurrency.Any"/>.</summary>
    public static Stall? FindStall(PriceCurrency type) => type == PriceCurrency.Any ? null : Stalls.FirstOrDefault(stall => stall.Section.SectionType == type);

    /// <summary>Whether the player has looked at it since it had something new.</summary>
    public static bool IsSectionSeen(string sectionName) => Data.SeenSections?.GetValueOrDefault(sectionName) == true;

    public static void MarkSectionSeen(string sectionName) => (Data.SeenSections ??= [])[sectionName] = true;

    public static void MarkSectionUnseen(string sectionName)
    {
        (Data.SeenSections ??= [])[sectionName] = false;
        RaiseSeenSectionsChanged();
    }

    /// <summary>Now or at another time.</summary>
    public static bool IsChestSoldInSection(ChestType chest) => ChestStall.Sold.Contains(chest);

    public static bool IsChestInCurrentSection(ChestType chest) => ChestStall.Current.Contains(chest);

    public static IReadOnlyList<ChestType> GetCurrentChestSectionChests() => ChestStall.Current;

    /// <summary>Until the chest is for sale again, or no longer.</summary>
    public static TimeSpan GetChestSectionTimeLeft(ChestType chest) => ChestStall.GetTimeLeft(chest);

    internal static void RaiseSeenSectionsChanged() => SeenSectionsChanged.Raise();

    private static IStore Listen(IStore store)
    {
        store.Answered += OnAnswered;
        return store;
    }

    /// <summary>Gives what is in an offer or in a lot for money.</summary>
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
