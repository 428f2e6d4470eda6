using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Tests;
using Kelthorn.Texts;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the popups that open from the gift slots on the home page.</summary>
internal static class GiftScenes
{
    private const double SecondsToHomePage = 4;

    private static readonly GiftParams goldenGift = new(nameof(GiftType.Gift4), 3, false, DateTime.MinValue);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("gift", goldenGift),
        Show("gift-german", goldenGift, LangType.De),
        Show("gift-russian", goldenGift, LangType.Ru),
        Show("gift-japanese", goldenGift, LangType.Ja),
        Show("gift-other-first", goldenGift, isOtherStarted: true),
        Show("gift-first", goldenGift with { Name = nameof(GiftType.Gift_tutor), Level = 1 }),
        .. from language in new[] { LangType.En, LangType.De, LangType.Ru, LangType.Ja }
           select Show($"gift-finished-{language}", goldenGift with { Level = 8 }, language, prepare: OpeningScenes.FinishUpgrades),
        new("gift-started", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            FakeAdService.EnableAdverts();
            Click(stage, 1);
        }),
        new("gift-too-poor", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            ProfileManager.SetResource(ResourceType.Gems, 0, ResourceGainSource.CheatPanel);
            Click(stage, 1);
            MenuScenes.Click(stage, static button => button.Object.Name == "Open now");
        }),
        new("gift-free-place", static () => MenuScenes.Start(), SecondsToHomePage, static stage => Click(stage, 3)),
    ];

    private static Entry Show(string name, GiftParams gift, LangType language = LangType.En, bool isOtherStarted = false, Action? prepare = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            prepare?.Invoke();
            if (!isOtherStarted) ProfileManager.ClearGiftSlot(1);
            ProfileManager.SetGiftParams(2, gift);
            Click(stage, 2);
        });

    private static void Click(HeadlessStage stage, int slot) => MenuScenes.Click(stage, button => button.Object.Name == $"Gift {slot}");
}
