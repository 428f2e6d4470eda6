using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Shop;
using Kelthorn.Texts;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the offer popup and the home page button that opens it.</summary>
internal static class OfferScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 1;

    /// <summary>How long the home page button cycles through the offers before the screenshot, in seconds.</summary>
    private const double ButtonCycleSeconds = 8;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("offer"),
        Show("offer-german", LangType.De),
        Show("offer-russian", LangType.Ru),
        Show("offer-japanese", LangType.Ja),
        Show("offer-start", index: 0),
        Show("offer-quiver", index: 3),
        new("offer-door", static () => MenuScenes.Start(), SecondsToHomePage, static stage => stage.Run(ButtonCycleSeconds)),
        new("offer-door-over", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            EndOffers();
            stage.Run(ButtonCycleSeconds);
        }),
        Show("offer-over", play: static stage =>
        {
            EndOffers();
            stage.Run(SecondsToSettle);
        }),
        Show("offer-turned", play: static stage =>
        {
            MenuScenes.Click(stage, static button => button.Object.Name == "Thing" && button.Rect.Position.X > 0);
            stage.Run(SecondsToSettle);
        }),
        Show("offer-bought", play: static stage => MenuScenes.Click(stage, static button => PaperControls.IsGold(button) && button.Rect.Width > 500)),
        Show("offer-missing", play: static stage =>
        {
            ProfileManager.Profile.ResourcesValue[Rewards.ResourceType.Gems] = 40;
            MenuScenes.Click(stage, static button => PaperControls.IsGold(button) && button.Rect.Width > 500);
            stage.Run(SecondsToSettle);
        }),
    ];

    private static Entry Show(string name, LangType language = LangType.En, int index = 1, Action<HeadlessStage>? play = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            AddOffers();
            OfferManager.ShowPopup(OfferManager.Offers[index]);
            stage.Run(SecondsToSettle);
            play?.Invoke(stage);
        });

    /// <summary>Lets the time of all offers run out, except those that are always available.</summary>
    private static void EndOffers()
    {
        foreach (var offer in OfferManager.Offers.Where(static offer => !offer.endless)) offer.created = TimeManager.UtcNow.AddHours(-offer.duration);
    }

    /// <summary>Gives the player four offers, in the order in which the popup shows them.</summary>
    private static void AddOffers()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        var spending = ProfileManager.Profile.SpendingProfile;
        var largeOffer = new OfferRuntimeData
        {
            metadataId = "Large", productId = "Offer100", price = 100, duration = 24, caption = "lbl_offer_packed",
            created = TimeManager.UtcNow.AddHours(-1.76),
            mainResource = new() { resType = OfferResourceType.Chest2, count = 1 },
            secondaryResources =
            [
                new() { resType = OfferResourceType.Coins, count = 300 },
                new() { resType = OfferResourceType.Dust, count = 80 },
                new() { resType = OfferResourceType.YewStave, count = 4 },
            ],
        };

        spending.currentSpecialOffers =
        [
            OfferGenerator.CreateSpecialOffer(settings.FirstPayAbilityCheckOffers[1]),
            largeOffer,
            .. settings.SpecialOffers.Select(OfferGenerator.CreateSpecialOffer),
        ];
        spending.payAbilityCheckOffer = null;
        spending.currentBasicOffer = null;
    }
}
