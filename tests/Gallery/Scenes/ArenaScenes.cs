using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the arena page.</summary>
internal static class ArenaScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 2;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("arenas", static () => MenuScenes.Start(), SecondsToHomePage, Open),
        new("arenas-german", static () => MenuScenes.Start(LangType.De), SecondsToHomePage, Open),
        new("arenas-russian", static () => MenuScenes.Start(LangType.Ru), SecondsToHomePage, Open),
        new("arenas-japanese", static () => MenuScenes.Start(LangType.Ja), SecondsToHomePage, Open),
        new("arenas-strong", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            ProfileManager.Profile.HeartLevel = ProfileManager.Profile.BowLevel = 12;
            Open(stage);
        }),
        new("arenas-new", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            ProfileManager.Profile.OpenedArenas = [1];
            Open(stage);
        }),
        ShowUncollectedArena("arenas-waiting"),
        ShowUncollectedArena("arenas-waiting-german", LangType.De),
        ShowUncollectedArena("arenas-waiting-russian", LangType.Ru),
        ShowUncollectedArena("arenas-waiting-japanese", LangType.Ja),
        ShowTooltip("arenas-tip-free", "free"),
        ShowTooltip("arenas-tip-prize", "prize", arena: 2),
        ShowTooltip("arenas-tip-experience", "experience"),
        ShowTooltip("arenas-tip-strength", "strength", arena: 2),
        ShowTooltip("arenas-tip-season", "season"),
        ShowTooltip("arenas-tip-gift", "gift"),
        new("arenas-strength", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            Open(stage);
            MenuScenes.Click(stage, static button => button.Object.Get<StrengthPanel>() is not null);
        }),
        new("arenas-beginner", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            ProfileManager.Profile.PlayerLevel = 1;
            ProfileManager.Profile.PlayerExp = 0;
            ProfileManager.Profile.OpenedArenas = [1];
            Open(stage);
        }),
    ];

    /// <summary>
    /// Creates a gallery entry for a locked arena that the player can unlock by claiming a level reward on the level map.
    /// </summary>
    private static Entry ShowUncollectedArena(string name, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, static stage =>
        {
            ProfileManager.Profile.PlayerLevelReward = 8;
            ProfileManager.Profile.OpenedArenas = [-1, 0, 1, 2];
            Open(stage);
            stage.Stage.Find<UIRoulette>()!.ScrollToElement(ArenaNumbers.ToSlot(3));
            stage.Run(1);
        });

    /// <summary>Creates a gallery entry that shows the tooltip of a detail on an arena's card, such as "prize" or "strength".</summary>
    private static Entry ShowTooltip(string name, string fact, int arena = 1) => new(name, static () => MenuScenes.Start(), SecondsToHomePage, stage =>
    {
        Open(stage);
        stage.Stage.Find<UIRoulette>()!.ScrollToElement(ArenaNumbers.ToSlot(arena));
        stage.Run(1);
        MenuScenes.Click(stage, button => button.Object.Name == fact && button.Object.GetInParents<UIArenaInfoPanel>()?.Arena == arena);
    });

    private static void Open(HeadlessStage stage)
    {
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        stage.Run(SecondsToSettle);
    }
}
