using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>The workshop of a player who has come some way, with one thing chosen after the other.</summary>
internal static class WorkshopScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 1, UntilSettled = 0.8;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("workshop", UpgradeItemType.Bow), Show("workshop-arrows", UpgradeItemType.Arrows), Show("workshop-shield", UpgradeItemType.Shield),
        Show("workshop-flag", UpgradeItemType.Flag), Show("workshop-heart", UpgradeItemType.Heart),
        Show("workshop-german", UpgradeItemType.Arrows, LangType.De), Show("workshop-russian", UpgradeItemType.Arrows, LangType.Ru),
        Show("workshop-japanese", UpgradeItemType.Arrows, LangType.Ja), Show("workshop-bow-russian", UpgradeItemType.Bow, LangType.Ru),
        Show("workshop-locked", UpgradeItemType.Arrows, then: static stage => Press(stage, "Cluster/Slot")),
        Show("workshop-about", UpgradeItemType.Arrows, then: static stage => Press(stage, "Shard/Slot")),
        Show("workshop-turns", UpgradeItemType.Arrows, then: static stage => Choose(stage, ArrowheadType.Tesla, 8)),
        Show("workshop-wind", UpgradeItemType.Arrows, then: static stage => Choose(stage, ArrowheadType.Cluster, 2)),
        Show("workshop-bought", UpgradeItemType.Bow, then: static stage => Buy(stage, 0.1)), Show("workshop-better", UpgradeItemType.Bow, then: static stage => Buy(stage, 0.7)),
        Show("workshop-missing", UpgradeItemType.Shield, then: static stage => Press(stage, "Reason")),
        Show("workshop-poor", UpgradeItemType.Heart, then: static stage =>
        {
            ProfileManager.SpendResource(ResourceType.Coins, 24000, new NewQuestSpendPlace());
            Press(stage, "Window/Upgrade");
        }),
        Show("workshop-best", UpgradeItemType.Bow, then: static stage =>
        {
            ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Heart, 15);
            Press(stage, $"{UpgradeScreen.PageName}/Heart");
        }),
    ];

    private static Entry Show(string name, UpgradeItemType item, LangType language = LangType.En, Action<HeadlessStage>? then = null) => new(
        name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            Equip();
            UiController.ChangeScreen(UpgradeScreen.PageName);
            stage.Run(UntilOpen);
            if (item != UpgradeItemType.Bow) Press(stage, $"{UpgradeScreen.PageName}/{item}");
            then?.Invoke(stage);
            stage.Run(0.1);
        });

    private static void Equip()
    {
        var profile = ProfileManager.Profile;
        (profile.BowLevel, profile.ShieldLevel, profile.HeartLevel, profile.FlagLevel) = (7, 5, 9, 2);
        foreach (var (arrow, level) in new[] { (ArrowheadType.Empty, 9), (ArrowheadType.Fire, 6), (ArrowheadType.Ice, 4), (ArrowheadType.Shard, 2), (ArrowheadType.Bomb, 3) })
            profile.ArrowLevels[arrow] = level;
        foreach (var (material, count) in new[] { (ResourceType.YewStave, 177), (ResourceType.SteelPlate, 12), (ResourceType.RedMoss, 960), (ResourceType.BannerSilk, 3), (ResourceType.Ember, 410), (ResourceType.IceShard, 41) })
            profile.ResourcesValue[material] = count;
    }

    /// <summary>One that he got only now.</summary>
    private static void Choose(HeadlessStage stage, ArrowheadType arrow, int level)
    {
        ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Arrows, level, arrow);
        Press(stage, $"{arrow}/Slot");
    }

    private static void Buy(HeadlessStage stage, double seconds)
    {
        stage.Stage.FindAll<Button>().First(PaperControls.IsGold).Click();
        stage.Run(seconds);
    }

    private static void Press(HeadlessStage stage, string path, double seconds = UntilSettled)
    {
        MenuScenes.Click(stage, button => button.Object.Path.EndsWith(path, StringComparison.Ordinal) && button.Object.Path.Contains(UpgradeScreen.PageName, StringComparison.Ordinal));
        stage.Run(seconds);
    }
}
