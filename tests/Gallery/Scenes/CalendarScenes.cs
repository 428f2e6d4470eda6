using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the daily reward calendar, and of the menus during seasonal events.</summary>
internal static class CalendarScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 0.6;

    private static readonly DateTime lanterns = new(2026, 10, 28), snow = new(2026, 12, 20), newYear = new(2026, 12, 31, 23, 0, 0);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        ShowCalendar("calendar", 3),
        ShowCalendar("calendar-german", 3, LangType.De),
        ShowCalendar("calendar-russian", 3, LangType.Ru),
        ShowCalendar("calendar-japanese", 3, LangType.Ja),
        ShowCalendar("calendar-first", 0, level: 2),
        ShowCalendar("calendar-last", 6),
        ShowCalendar("calendar-taken", 3, isTodayTaken: true),
        new("calendar-later", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            Open(stage, 3, 12, false);
            MenuScenes.Click(stage, static button => button.Object.Name == "Day 6");
        }),
        ShowTakenReward("calendar-present", 3),
        ShowTakenReward("calendar-present-turning", 3, 0.35),
        ShowTakenReward("calendar-present-bow", 6),
        ShowTakenReward("calendar-present-german", 6, language: LangType.De),
        ShowTakenReward("calendar-present-russian", 4, language: LangType.Ru),
        ShowTakenReward("calendar-present-japanese", 6, language: LangType.Ja),
        new("menu-lanterns", static () => MenuScenes.Start(day: lanterns), SecondsToHomePage),
        new("menu-snow", static () => MenuScenes.Start(day: snow), SecondsToHomePage),
        new("menu-new-year", static () => MenuScenes.Start(day: newYear), SecondsToHomePage),
        ShowEventReward("present-lanterns", lanterns),
        ShowEventReward("present-snow", snow),
        ShowEventReward("present-lanterns-german", lanterns, LangType.De),
        ShowEventReward("present-snow-russian", snow, LangType.Ru),
        ShowEventReward("present-snow-japanese", snow, LangType.Ja),
    ];

    private static Entry ShowCalendar(string name, int takenCount, LangType language = LangType.En, int level = 12, bool isTodayTaken = false) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage => Open(stage, takenCount, level, isTodayTaken));

    /// <summary>Opens the daily reward calendar.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="takenCount">
    /// Number of daily rewards that the player has already taken, including today's if <paramref name="isTodayTaken"/> is true.
    /// </param>
    /// <param name="level">The player's level.</param>
    /// <param name="isTodayTaken">Whether the player has already taken today's reward.</param>
    private static void Open(HeadlessStage stage, int takenCount, int level, bool isTodayTaken)
    {
        var profile = ProfileManager.Profile;
        profile.PlayerLevel = level;
        int offset = isTodayTaken ? 1 : 0;
        profile.ScheduleEventsData = new() { Schedule = [.. Enumerable.Range(0, takenCount).Select(i => TimeManager.UtcNow.AddDays(i - takenCount + offset))] };
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent);
        stage.Run(SecondsToOpen);
    }

    /// <summary>Creates a gallery entry that shows a daily reward, a number of seconds after the player takes it.</summary>
    private static Entry ShowTakenReward(string name, int takenCount, double seconds = 1.6, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            Open(stage, takenCount, 12, false);
            MenuScenes.Click(stage, button => button.Object.Name == $"Day {takenCount + 1}");
            stage.Run(seconds);
        });

    /// <summary>Creates a gallery entry that shows the free reward for the seasonal event on the given day.</summary>
    private static Entry ShowEventReward(string name, DateTime day, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language, day), SecondsToHomePage, static stage =>
        {
            UiController.Open(FreeRewardCustomPopup.PageName);
            stage.Run(SecondsToOpen);
        });
}
