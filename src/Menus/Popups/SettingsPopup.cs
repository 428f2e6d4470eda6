using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>The settings popup. A new language applies to this popup immediately, and to all other menus when the popup closes.</summary>
public sealed class SettingsPopup : Script
{
    public const string PageName = "SettingsPopup";

    private const float Width = 960, ButtonWidth = 300, VersionSize = 20, RowHeight = 90, MaxSpacing = 30, MaxRowsHeight = 790;

    /// <summary>
    /// Tutorial step that asks for the player's name. Until it is completed, the settings don't offer to change the name.
    /// </summary>
    private const int LastStepWithoutName = 3;

    private static readonly int[] frameRates = [30, 60];

    private readonly Parts parts;
    private Choices choicesAtOpen;

    private SettingsPopup(Parts parts)
    {
        this.parts = parts;
        parts.Name.Label.IsPlain = true;
        parts.Music.ValueChanged += SoundManager.SetMusicEnabled;
        parts.Sound.ValueChanged += SoundManager.SetSoundEnabled;
        parts.FullScreen.ValueChanged += on => Stage.Platform.IsFullScreen = on;
        parts.Notifications.ValueChanged += SetNotifications;
        parts.Language.Button.Clicked += SelectNextLanguage;
        parts.Name.Button.Clicked += static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput);
        parts.Backup.Label.IsPlain = true;
        parts.Backup.Button.Clicked += OpenBackup;
        parts.Frames.SetupDynamicButton(frameRates.Length, SetFrameRate);
        for (int i = 0; i < frameRates.Length; i++) parts.Frames.SetTabText(i, $"{frameRates[i]}");
    }

    private static bool AreNotificationsOn => Enum.GetValues<NotificationType>().Except(NotificationsManager.Instance.BlockedTypes).Any();

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_settings", Width);
        var rows = new SceneObject("Rows", popup.Card).Rect;
        var layout = rows.Object.Add(new VerticalLayout { Stretches = true });

        var music = AddSwitch(Icon.Music, "lbl_music");
        var sound = AddSwitch(Icon.Sound, "lbl_sound");
        var fullScreen = AddSwitch(Icon.Device, "lbl_fullscreen");
        var notifications = AddSwitch(Icon.Bell, "lbl_notifications");
        ValueButton language = AddButton(Icon.Globe, "lbl_language"), name = AddButton(Icon.Head, "lbl_changename");
        var frames = TabSwitch.Build(make, make.Row(rows, Icon.Frames, "lbl_frames"));
        var backup = AddButton(Icon.Folder, "lbl_cloud");
        if (FeedbackManager.Address != "")
        {
            var feedback = AddButton(Icon.Letter, "lbl_feedback");
            feedback.Label.IsPlain = true;
            feedback.Label.Text = FeedbackManager.Address;
            feedback.Button.Clicked += static () => FeedbackManager.I.SendFeedbackMail();
        }

        string version = $"ver {GameManager.Version}";
        if (BuildInfo.TryGetCommitHash(out string commit)) version += $" {commit}";
        make.Paper.Text(popup.Card, version, VersionSize, make.World.Tone(5), heavy: false, SKTextAlign.Right);
        popup.Object.Add(new SettingsPopup(new(music, sound, fullScreen, notifications, language, name, frames, backup, layout)));

        Toggle AddSwitch(Icon icon, string key) => make.Switch(make.Row(rows, icon, key));

        ValueButton AddButton(Icon icon, string key)
        {
            var button = make.Paper.Button(make.Row(rows, icon, key), " ");
            button.Object.Add<ClickSound>();
            button.Rect.SizeDelta = new(ButtonWidth, Style.MinTouchSize);
            return new(button, button.Object.GetInChildren<Label>(includeInactive: true)!);
        }
    }

    protected override void OnEnabled()
    {
        choicesAtOpen = ReadChoices();
        parts.Music.SetQuietly(SaveProvider.IsMusicOn());
        parts.Sound.SetQuietly(SaveProvider.IsSoundOn());
        parts.Frames.SetTabImmediately(Array.IndexOf(frameRates, ProfileManager.Profile.TargetFPS));
        parts.Notifications.SetQuietly(AreNotificationsOn);
        RowOf(parts.Notifications).SetActive(NotificationsManager.IsAvailable);

        ShowLanguage();
        var profile = ProfileManager.Profile;
        RowOf(parts.Name.Button).SetActive(profile.IsTutorCompleted || profile.CurrentTutorStep > LastStepWithoutName);
        FitRows();
    }

    protected override void OnDisabled()
    {
        if (IsBeingDestroyed) return;
        var now = ReadChoices();
        LogChanges(choicesAtOpen, now);
        if (now.Language != choicesAtOpen.Language) SceneLoader.ReloadStart();
    }

    /// <summary>
    /// Updates the settings that can change while the popup is open. For example, a keyboard shortcut also toggles full screen.
    /// </summary>
    protected override void OnFrame()
    {
        parts.FullScreen.SetQuietly(Stage.Platform.IsFullScreen);
        parts.Name.Label.Text = ProfileManager.Profile.PlayerName;
        parts.Backup.Label.Text = DescribeBackup();
    }

    /// <summary>Returns the name of the backup folder, or the text that asks the player to choose one.</summary>
    private static string DescribeBackup()
    {
        string folder = BackupFolder.Folder;
        if (folder == "") return Localization.Get("lbl_cloud_choose");
        string name = Path.GetFileName(Path.TrimEndingDirectorySeparator(folder));
        return name == "" ? folder : name;                  // the root of a drive has no name
    }
    private static SceneObject RowOf(Component control) => control.Transform.Parent!.Object;

    private static void OpenBackup()
    {
        if (BackupFolder.Folder == "") BackupFolder.Choose();
        else UiController.Open(CloudInfoPopup.PageName);
    }

    /// <summary>Sets the row spacing so that all visible rows fit into the popup.</summary>
    private void FitRows()
    {
        int count = parts.Rows.Object.Rect.Children.Count(static row => row.Object.ActiveSelf);
        parts.Rows.Spacing = Math.Min(MaxSpacing, (MaxRowsHeight - count * RowHeight) / (count - 1));
    }

    private static Choices ReadChoices()
    {
        var profile = ProfileManager.Profile;
        return new(profile.Lang, SaveProvider.IsMusicOn(), SaveProvider.IsSoundOn(), profile.TargetFPS, profile.PlayerName, AreNotificationsOn);
    }

    private static void LogChanges(Choices previous, Choices now)
    {
        if (now.Language != previous.Language)
            AnalyticsAggregator.LogLanguageStatusChanged(previous.Language, now.Language);
        if (now.Music != previous.Music) AnalyticsAggregator.LogMusicStatusChanged(previous.Music, now.Music);
        if (now.Sound != previous.Sound) AnalyticsAggregator.LogSoundStatusChanged(previous.Sound, now.Sound);
        if (now.FrameRate != previous.FrameRate)
            AnalyticsAggregator.LogFpsStatusChanged(previous.FrameRate, now.FrameRate);
        if (now.Name != previous.Name) AnalyticsAggregator.LogNameChangeApply(previous.Name, now.Name);
        if (now.Notifications != previous.Notifications) AnalyticsAggregator.LogPushStatusChanged(now.Notifications);
    }

    private static void SetNotifications(bool on)
    {
        var all = Enum.GetValues<NotificationType>();
        if (on) NotificationsManager.Instance.UnblockTypes(all);
        else NotificationsManager.Instance.BlockTypes(all);
    }

    private void SelectNextLanguage()
    {
        var next = ProfileManager.Profile.Lang + 1;
        var language = ProfileManager.Profile.Lang = Enum.IsDefined(next) ? next : LangType.En;
        StyleManager.Instance.SetLanguage(language);
        Localization.I.SetLanguage(language);
        Localization.I.RefreshItems();
        ShowLanguage();
    }

    private void ShowLanguage() => parts.Language.Label.Text = Localization.Get($"lbl_language_{ProfileManager.Profile.Lang}");

    private void SetFrameRate(int tab)
    {
        parts.Frames.SelectTab(tab, force: true);
        Stage.Platform.FrameRate = ProfileManager.Profile.TargetFPS = frameRates[tab];
    }

    private readonly record struct Choices(LangType Language, bool Music, bool Sound, int FrameRate, string Name, bool Notifications);

    private sealed record ValueButton(Button Button, Label Label);

    private sealed record Parts(
        Toggle Music, Toggle Sound, Toggle FullScreen, Toggle Notifications, ValueButton Language, ValueButton Name, TabSwitch Frames, ValueButton Backup,
        VerticalLayout Rows);
}
