using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of the calendar of daily rewards, and of the menus during seasonal events.</summary>
internal static class CalendarScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 0.6;

    private static readonly DateTime lanterns = new(2026, 10, 28), snow = new(2026, 12, 20), newYear = new(2026, 12, 31, 23, 0, 0);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Calendar("calendar", 3),
        Calendar("calendar-german", 3, LangType.De),
        Calendar("calendar-russian", 3, LangType.Ru),
        Calendar("calendar-japanese", 3, LangType.Ja),
        Calendar("calendar-first", 0, level: 2),
        Calendar("calendar-last", 6),
        Calendar("calendar-taken", 3, isTaken: true),
        new("calendar-later", static () => MenuScenes.Start(), UntilFirstPage, static stage =>
        {
            Open(stage, 3, 12, false);
            MenuScenes.Click(stage, static button => button.Object.Name == "Day 6");
        }),
        Take("calendar-present", 3),
        Take("calendar-present-turning", 3, 0.35),
        Take("calendar-present-bow", 6),
        Take("calendar-present-german", 6, language: LangType.De),
        Take("calendar-present-russian", 4, language: LangType.Ru),
        Take("calendar-present-japanese", 6, language: LangType.Ja),
        new("menu-lanterns", static () => MenuScenes.Start(day: lanterns), UntilFirstPage),
        new("menu-snow", static () => MenuScenes.Start(day: snow), UntilFirstPage),
        new("menu-new-year", static () => MenuScenes.Start(day: newYear), UntilFirstPage),
        Present("present-lanterns", lanterns),
        Present("present-snow", snow),
        Present("present-lanterns-german", lanterns, LangType.De),
        Present("present-snow-russian", snow, LangType.Ru),
        Present("present-snow-japanese", snow, LangType.Ja),
    ];

    private static Entry Calendar(string name, int taken, LangType language = LangType.En, int level = 12, bool isTaken = false) =>
        new(name, () => MenuScenes.Start(language), UntilFirstPage, stage => Open(stage, taken, level, isTaken));

    /// <summary>Opens the calendar of daily rewards.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="taken">Number of rewards that the player has taken, one per day.</param>
    /// <param name="level">The player's level.</param>
    /// <param name="isTaken">Whether the player took the last of these rewards today.</param>
    private static void Open(HeadlessStage stage, int taken, int level, bool isTaken)
    {
        var profile = ProfileManager.Profile;
        profile.PlayerLevel = level;
        int offset = isTaken ? 1 : 0;
        profile.ScheduleEventsData = new() { Schedule = [.. Enumerable.Range(0, taken).Select(i => TimeManager.UtcNow.AddDays(i - taken + offset))] };
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent);
        stage.Run(UntilOpen);
    }

    /// <summary>Creates a gallery entry in which the player takes a daily reward.</summary>
    private static Entry Take(string name, int taken, double seconds = 1.6, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            Open(stage, taken, 12, false);
            MenuScenes.Click(stage, button => button.Object.Name == $"Day {taken + 1}");
            stage.Run(seconds);
        });

    /// <summary>Creates a gallery entry that shows the free reward of a seasonal event.</summary>
    private static Entry Present(string name, DateTime day, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language, day), UntilFirstPage, static stage =>
        {
            UiController.Open(FreeRewardCustomPopup.PageName);
            stage.Run(UntilOpen);
        });
}
