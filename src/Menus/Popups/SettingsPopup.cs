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

/// <summary>The game's settings. A new language appears immediately in this popup, and in all other menus when the popup closes.</summary>
public sealed class SettingsPopup : Script
{
    public const string PageName = "SettingsPopup";

    private const float Width = 960, ButtonWidth = 300, VersionSize = 20, RowHeight = 90, MaxSpacing = 30, RowsRoom = 790;

    /// <summary>Last tutorial step in which the name can't be changed here, because the tutorial still asks for it.</summary>
    private const int LastStepWithoutName = 3;

    private static readonly int[] frameRates = [30, 60];

    private readonly Parts parts;
    private Choices atOpen;

    private SettingsPopup(Parts parts)
    {
        this.parts = parts;
        parts.Name.Label.IsPlain = true;
        parts.Music.ValueChanged += SoundManager.SetMusicEnabled;
        parts.Sound.ValueChanged += SoundManager.SetSoundEnabled;
        parts.FullScreen.ValueChanged += on => Stage.Platform.IsFullScreen = on;
        parts.Calls.ValueChanged += SetCalls;
        parts.Language.Button.Clicked += TakeNextLanguage;
        parts.Name.Button.Clicked += static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput);
        parts.Copy.Label.IsPlain = true;
        parts.Copy.Button.Clicked += OpenCopy;
        parts.Frames.SetupDynamicButton(frameRates.Length, SetFrameRate);
        for (int i = 0; i < frameRates.Length; i++) parts.Frames.SetTabText(i, $"{frameRates[i]}");
    }

    private static bool AreCallsOn => Enum.GetValues<NotificationType>().Except(NotificationsManager.Instance.BlockedTypes).Any();

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_settings", Width);
        var rows = new SceneObject("Rows", popup.Card).Rect;
        var layout = rows.Object.Add(new VerticalLayout { Stretches = true });

        var music = AddSwitch(Icon.Music, "lbl_music");
        var sound = AddSwitch(Icon.Sound, "lbl_sound");
        var fullScreen = AddSwitch(Icon.Device, "lbl_fullscreen");
        var calls = AddSwitch(Icon.Bell, "lbl_notifications");
        ValueButton language = AddButton(Icon.Globe, "lbl_language"), name = AddButton(Icon.Head, "lbl_changename");
        var frames = TabSwitch.Build(make, make.Row(rows, Icon.Frames, "lbl_frames"));
        var copy = AddButton(Icon.Folder, "lbl_cloud");
        if (FeedbackManager.Address != "")
        {
            var letter = AddButton(Icon.Letter, "lbl_feedback");
            letter.Label.IsPlain = true;
            letter.Label.Text = FeedbackManager.Address;
            letter.Button.Clicked += static () => FeedbackManager.I.SendFeedbackMail();
        }

        string version = $"ver {GameManager.Version}";
        if (BuildInfo.TryGetCommitHash(out string commit)) version += $" {commit}";
        make.Paper.Text(popup.Card, version, VersionSize, make.World.Tone(5), heavy: false, SKTextAlign.Right);
        popup.Object.Add(new SettingsPopup(new(music, sound, fullScreen, calls, language, name, frames, copy, layout)));

        Toggle AddSwitch(Icon icon, string key) => make.Switch(make.Row(rows, icon, key));

        ValueButton AddButton(Icon icon, string key)
        {
            var button = make.Paper.Button(make.Row(rows, icon, key), " ");
            button.Object.Add<ClickSound>();
            button.Rect.SizeDelta = new(ButtonWidth, Style.Touch);
            return new(button, button.Object.GetInChildren<Label>(inactiveToo: true)!);
        }
    }

    protected override void OnEnabled()
    {
        atOpen = TakeChoices();
        parts.Music.SetQuietly(SaveProvider.IsMusicOn());
        parts.Sound.SetQuietly(SaveProvider.IsSoundOn());
        parts.Frames.SetTabImmediately(Array.IndexOf(frameRates, ProfileManager.Profile.TargetFPS));
        parts.Calls.SetQuietly(AreCallsOn);
        RowOf(parts.Calls).SetActive(NotificationsManager.IsAvailable);

        ShowLanguage();
        var profile = ProfileManager.Profile;
        RowOf(parts.Name.Button).SetActive(profile.IsTutorCompleted || profile.CurrentTutorStep > LastStepWithoutName);
        FitRows();
    }

    protected override void OnDisabled()
    {
        if (IsLeaving) return;
        var now = TakeChoices();
        Report(atOpen, now);
        if (now.Language != atOpen.Language) SceneLoader.ReloadStart();
    }

    /// <summary>
    /// Updates the values that can change while the popup is open, such as full screen, which also has a keyboard shortcut.
    /// </summary>
    protected override void OnFrame()
    {
        parts.FullScreen.SetQuietly(Stage.Platform.IsFullScreen);
        parts.Name.Label.Text = ProfileManager.Profile.PlayerName;
        parts.Copy.Label.Text = DescribeBackup();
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

    private static void OpenCopy()
    {
        if (BackupFolder.Folder == "") BackupFolder.Choose();
        else UiController.Open(CloudInfoPopup.PageName);
    }

    /// <summary>Sets the spacing so that all visible rows fit into the popup.</summary>
    private void FitRows()
    {
        int count = parts.Rows.Object.Rect.Children.Count(static row => row.Object.ActiveSelf);
        parts.Rows.Spacing = Math.Min(MaxSpacing, (RowsRoom - count * RowHeight) / (count - 1));
    }

    private static Choices TakeChoices()
    {
        var profile = ProfileManager.Profile;
        return new(profile.Lang, SaveProvider.IsMusicOn(), SaveProvider.IsSoundOn(), profile.TargetFPS, profile.PlayerName, AreCallsOn);
    }

    private static void Report(Choices former, Choices now)
    {
        if (now.Language != former.Language) AnalyticsAggregator.LogLanguageStatusChanged(former.Language, now.Language);
        if (now.Music != former.Music) AnalyticsAggregator.LogMusicStatusChanged(former.Music, now.Music);
        if (now.Sound != former.Sound) AnalyticsAggregator.LogSoundStatusChanged(former.Sound, now.Sound);
        if (now.FrameRate != former.FrameRate) AnalyticsAggregator.LogFpsStatusChanged(former.FrameRate, now.FrameRate);
        if (now.Name != former.Name) AnalyticsAggregator.LogNameChangeApply(former.Name, now.Name);
        if (now.Calls != former.Calls) AnalyticsAggregator.LogPushStatusChanged(now.Calls);
    }

    private static void SetCalls(bool on)
    {
        var all = Enum.GetValues<NotificationType>();
        if (on) NotificationsManager.Instance.UnblockTypes(all);
        else NotificationsManager.Instance.BlockTypes(all);
    }

    private void TakeNextLanguage()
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

    private readonly record struct Choices(LangType Language, bool Music, bool Sound, int FrameRate, string Name, bool Calls);

    private sealed record ValueButton(Button Button, Label Label);

    private sealed record Parts(
        Toggle Music, Toggle Sound, Toggle FullScreen, Toggle Calls, ValueButton Language, ValueButton Name, TabSwitch Frames, ValueButton Copy,
        VerticalLayout Rows);
}
