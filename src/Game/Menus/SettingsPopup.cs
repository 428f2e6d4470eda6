using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>What the player can set.</summary>
public sealed class SettingsPopup : Script
{
    public const string PageName = "SettingsPopup";

    private const float Width = 960, ButtonWidth = 300;

    private readonly Parts parts;

    private SettingsPopup(Parts parts)
    {
        this.parts = parts;
        parts.Music.ValueChanged += SoundManager.SetMusicEnabled;
        parts.Sound.ValueChanged += SoundManager.SetSoundEnabled;
        parts.FullScreen.ValueChanged += on => Stage.Platform.IsFullScreen = on;
        parts.Language.Clicked += TakeNextLanguage;
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_settings", Width);
        Toggle music = AddSwitch(Icon.Music, "lbl_music"), sound = AddSwitch(Icon.Sound, "lbl_sound"), fullScreen = AddSwitch(Icon.Device, "lbl_fullscreen");
        var language = make.Paper.Button(make.Row(popup.Card, Icon.Globe, "lbl_language"), " ");
        language.Object.Add<ClickSound>();
        language.Rect.SizeDelta = new(ButtonWidth, Style.Touch);
        popup.Object.Add(new SettingsPopup(new(music, sound, fullScreen, language, language.Object.GetInChildren<Label>(inactiveToo: true)!)));

        Toggle AddSwitch(Icon icon, string key) => make.Switch(make.Row(popup.Card, icon, key));
    }

    protected override void OnEnabled()
    {
        parts.Music.SetQuietly(SaveProvider.IsMusicOn());
        parts.Sound.SetQuietly(SaveProvider.IsSoundOn());
        NameLanguage();
    }

    /// <summary>Keys switch it too.</summary>
    protected override void OnFrame() => parts.FullScreen.SetQuietly(Stage.Platform.IsFullScreen);

    private void TakeNextLanguage()
    {
        var profile = ProfileManager.Profile;
        profile.Lang = (LangType)(((int)profile.Lang + 1) % (int)(LangType.Hi + 1));
        StyleManager.Instance.SetLanguage(profile.Lang);
        Localization.I.SetLanguage(profile.Lang);
        Localization.I.RefreshItems();
        NameLanguage();
    }

    private void NameLanguage() => parts.LanguageName.Text = Localization.Get($"lbl_language_{ProfileManager.Profile.Lang}");

    private sealed record Parts(Toggle Music, Toggle Sound, Toggle FullScreen, Button Language, Label LanguageName);
}
