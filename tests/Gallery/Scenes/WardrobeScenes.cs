using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>The wardrobe of a player who has found a few things.</summary>
internal static class WardrobeScenes
{
    private const double UntilFirstPage = 4, UntilSettled = 1.2;

    private static readonly (CustomizeItemType Kind, int Id)[] found =
    [
        (CustomizeItemType.Hat, (int)HatType.HatWizard), (CustomizeItemType.Hat, (int)HatType.HatRobinhood), (CustomizeItemType.Hat, (int)HatType.HatKingCrown),
        (CustomizeItemType.Hat, (int)HatType.HatHeadband3), (CustomizeItemType.Glasses, (int)GlassesType.GlassesPilot), (CustomizeItemType.Beard, (int)BeardType.Beard3),
        (CustomizeItemType.Bow, (int)BowType.BowDragon), (CustomizeItemType.Bow, (int)BowType.BowCandy),
    ];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("wardrobe", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, null)),
        new("wardrobe-bows", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, "Bow")),
        new("wardrobe-faces", static () => MenuScenes.Start(), UntilFirstPage, static stage => Open(stage, "Beard")),
        new("wardrobe-locked", static () => MenuScenes.Start(LangType.De), UntilFirstPage, static stage => Open(stage, "Hat", 9)),
        new("wardrobe-russian", static () => MenuScenes.Start(LangType.Ru), UntilFirstPage, static stage => Open(stage, "Glasses", 6)),
        new("wardrobe-japanese", static () => MenuScenes.Start(LangType.Ja), UntilFirstPage, static stage => Open(stage, "Hat", 2)),
    ];

    public static void Open(HeadlessStage stage, string? tab, int pick = -1)
    {
        foreach (var (kind, id) in found) ProfileManager.Profile.CustomizationProfile.AddNewCustomization(kind, id);
        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        stage.Run(UntilSettled);
        var page = UiController.GetPanel(CustomizeScreen.PageName)!.Object;
        if (tab is not null) page.GetAllInChildren<Button>().First(button => button.Object.Name == tab).Click();
        stage.Run(UntilSettled);
        if (pick >= 0) page.GetAllInChildren<Button>().Where(static button => button.Object.Name == "Slot").ElementAt(pick).Click();
        stage.Run(UntilSettled);
    }
}
