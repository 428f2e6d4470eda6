using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Warns players who are weaker than recommended for an arena. They can turn the warning off.</summary>
public sealed class StrengthInfoPopup : Script
{
    public const string PageName = "StrengthInfoPopup";

    private const float Width = 820, NumberSize = 66;

    private static int recommendedStrength;
    private static Action? onPlay;

    private readonly Parts parts;
    private readonly PopupFrame frame;

    private StrengthInfoPopup(Parts parts, PopupFrame frame)
    {
        (this.parts, this.frame) = (parts, frame);
        frame.Closed = Close;
        parts.Play.Clicked += Play;
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_strength_title", Width);
        make.MultilineText(popup.Card, "lbl_strength_text");

        var numbers = new SceneObject("Numbers", popup.Card).Rect;
        numbers.Object.Add(new HorizontalLayout { Alignment = new(0.5f), Stretches = true });
        numbers.Object.Add(new LayoutElement { PreferredHeight = 130 });

        var player = AddNumber("lbl_strength_yours");
        var recommended = AddNumber("lbl_strength_recommended");
        var warningSwitch = make.Switch(make.Row(popup.Card, Icon.Bell, "lbl_strength_warn"));
        var play = make.RowButton(PageMaker.ButtonRow(popup.Card), "lbl_strength_play", gold: true);
        popup.Object.Add(new StrengthInfoPopup(new(player, recommended, warningSwitch, play), popup));

        Label AddNumber(string key)
        {
            var column = new SceneObject(key, numbers).Rect;
            column.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
            column.Object.Add(new VerticalLayout { Alignment = new(0.5f) });
            var number = make.Paper.IconLabel(column, Icon.Strength, "", NumberSize, flat: true);
            make.Text(column, key, 23);
            return number;
        }
    }

    /// <summary>Warns the player if they are weaker than recommended, unless they have turned the warning off.</summary>
    /// <param name="recommendedStrength">Recommended strength of the arena.</param>
    /// <param name="onPlay">Called when the player decides to play, or immediately if there is no warning.</param>
    public static void TryShow(int recommendedStrength, Action onPlay)
    {
        if (ProfileManager.Profile.HideStrengthInfo || ProfileManager.Profile.PlayerStrength >= recommendedStrength)
        {
            onPlay();
            return;
        }
        (StrengthInfoPopup.recommendedStrength, StrengthInfoPopup.onPlay) = (recommendedStrength, onPlay);
        UiController.Open(PageName);
    }

    protected override void OnEnabled()
    {
        parts.Player.Text = NumberFormatHelper.Format(ProfileManager.Profile.PlayerStrength);
        parts.Recommended.Text = NumberFormatHelper.Format(recommendedStrength);
        parts.WarningSwitch.SetQuietly(!ProfileManager.Profile.HideStrengthInfo);
    }

    private void Close()
    {
        ProfileManager.Profile.HideStrengthInfo = !parts.WarningSwitch.IsOn;
        UiController.Close(PageName);
    }

    private void Play()
    {
        if (frame.HasJustOpened) return;
        Close();
        onPlay?.Invoke();
    }

    private sealed record Parts(Label Player, Label Recommended, Toggle WarningSwitch, Button Play);
}
