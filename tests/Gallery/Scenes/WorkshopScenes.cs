using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the workshop page, for an advanced player.</summary>
internal static class WorkshopScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 1, SecondsToSettle = 0.8;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("workshop", UpgradeItemType.Bow), Show("workshop-arrows", UpgradeItemType.Arrows), Show("workshop-shield", UpgradeItemType.Shield),
        Show("workshop-flag", UpgradeItemType.Flag), Show("workshop-heart", UpgradeItemType.Heart),
        Show("workshop-german", UpgradeItemType.Arrows, LangType.De), Show("workshop-russian", UpgradeItemType.Arrows, LangType.Ru),
        Show("workshop-japanese", UpgradeItemType.Arrows, LangType.Ja), Show("workshop-bow-russian", UpgradeItemType.Bow, LangType.Ru),
        Show("workshop-locked", UpgradeItemType.Arrows, play: static stage => Press(stage, "Cluster/Slot")),
        Show("workshop-about", UpgradeItemType.Arrows, play: static stage => Press(stage, "Shard/Slot")),
        Show("workshop-turns", UpgradeItemType.Arrows, play: static stage => SelectArrow(stage, ArrowheadType.Tesla, 8)),
        Show("workshop-wind", UpgradeItemType.Arrows, play: static stage => SelectArrow(stage, ArrowheadType.Cluster, 2)),
        Show("workshop-bought", UpgradeItemType.Bow, play: static stage => Buy(stage, 0.1)),
        Show("workshop-better", UpgradeItemType.Bow, play: static stage => Buy(stage, 0.7)),
        Show("workshop-missing", UpgradeItemType.Shield, play: static stage => Press(stage, "Reason")),
        Show("workshop-poor", UpgradeItemType.Heart, play: static stage =>
        {
            ProfileManager.SpendResource(ResourceType.Coins, 24000, new NewQuestSpendPlace());
            Press(stage, "Window/Upgrade");
        }),
        Show("workshop-best", UpgradeItemType.Bow, play: static stage =>
        {
            ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Heart, 15);
            Press(stage, $"{UpgradeScreen.PageName}/Heart");
        }),
    ];

    /// <summary>Creates a gallery entry that opens the workshop, selects a kind of equipment, and then performs some actions.</summary>
    private static Entry Show(string name, UpgradeItemType item, LangType language = LangType.En, Action<HeadlessStage>? play = null) => new(
        name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            SetUpProfile();
            UiController.ChangeScreen(UpgradeScreen.PageName);
            stage.Run(SecondsToOpen);
            if (item != UpgradeItemType.Bow) Press(stage, $"{UpgradeScreen.PageName}/{item}");
            play?.Invoke(stage);
            stage.Run(0.1);
        });

    /// <summary>Sets the levels of the player's equipment and the amounts of upgrade materials.</summary>
    private static void SetUpProfile()
    {
        var profile = ProfileManager.Profile;
        profile.BowLevel = 7;
        profile.ShieldLevel = 5;
        profile.HeartLevel = 9;
        profile.FlagLevel = 2;

        profile.ArrowLevels[ArrowheadType.Empty] = 9;
        profile.ArrowLevels[ArrowheadType.Fire] = 6;
        profile.ArrowLevels[ArrowheadType.Ice] = 4;
        profile.ArrowLevels[ArrowheadType.Shard] = 2;
        profile.ArrowLevels[ArrowheadType.Bomb] = 3;

        profile.ResourcesValue[ResourceType.YewStave] = 177;
        profile.ResourcesValue[ResourceType.SteelPlate] = 12;
        profile.ResourcesValue[ResourceType.RedMoss] = 960;
        profile.ResourcesValue[ResourceType.BannerSilk] = 3;
        profile.ResourcesValue[ResourceType.Ember] = 410;
        profile.ResourcesValue[ResourceType.IceShard] = 41;
    }

    /// <summary>Sets the level of an arrow type and then selects this type.</summary>
    private static void SelectArrow(HeadlessStage stage, ArrowheadType arrow, int level)
    {
        ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Arrows, level, arrow);
        Press(stage, $"{arrow}/Slot");
    }

    private static void Buy(HeadlessStage stage, double seconds)
    {
        stage.Stage.FindAll<Button>().First(PaperControls.IsGold).Click();
        stage.Run(seconds);
    }

    /// <summary>Clicks the workshop button whose object path ends with the given text.</summary>
    private static void Press(HeadlessStage stage, string path, double seconds = SecondsToSettle)
    {
        MenuScenes.Click(
            stage,
            button => button.Object.Path.EndsWith(path, StringComparison.Ordinal)
                && button.Object.Path.Contains(UpgradeScreen.PageName, StringComparison.Ordinal));
        stage.Run(seconds);
    }
}
