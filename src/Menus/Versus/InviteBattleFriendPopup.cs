using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Popup for starting a duel with a friend. Both players enter the same eight-digit code. One of them can copy the suggested code and send
/// it to the other.
/// </summary>
public sealed class InviteBattleFriendPopup : Script
{
    public const string PageName = "InviteBattleFreindPopup";

    /// <summary>Invalid code. Entering it clears the text field.</summary>
    private const string RejectedCode = "00000000";

    private const string ShareHint = "lbl_invite_tooltip_share";
    private const string PasteHint = "lbl_invite_tooltip_paste";
    private const string WrongHint = "lbl_invite_tooltip_wrong";

    private const float Width = CodeField.Width + 2 * 40;
    private const float HintDelay = 0.5f;
    private const float FooterHeight = 36;
    private const float VersionSize = 20;

    /// <summary>Diameter of the two player portraits above the card, in canvas units.</summary>
    private const float HeadSize = 150;

    /// <summary>Horizontal distance between the centres of the two player portraits, in canvas units.</summary>
    private const float HeadDistance = 300;

    /// <summary>Height of the portraits' centres above the top of the card, in canvas units.</summary>
    private const float HeadElevation = 30;

    private static readonly Vector2 portraitSize = new(700, 330);

    private readonly Parts parts;

    private InviteBattleFriendPopup(Parts parts)
    {
        this.parts = parts;
        parts.Code.Input.TextChanged += OnValue_ChangedInputField;
        parts.Code.Input.Submitted += _ => OnClick_Play();
        parts.Play.Button.Clicked += OnClick_Play;
        parts.Copy.Button.Clicked += OnClick_ShareCode;
        parts.Paste.Button.Clicked += OnClick_PasteCode;
        foreach (var button in new[] { parts.Play, parts.Copy, parts.Paste }) button.Cover.Clicked += ExplainCode;
    }

    /// <summary>Code of the player's most recent duel with a friend. Empty if there hasn't been one since the game started.</summary>
    public static string LastCode { get; private set; } = "";

    /// <summary>
    /// Whether the player has used the paste button since the game started. If so, the popup doesn't explain the button when it opens.
    /// </summary>
    public static bool PasteUsed { get; private set; }

    /// <summary>
    /// Whether the player has used the copy button since the game started. If so, the popup doesn't explain the button when it opens.
    /// </summary>
    public static bool ShareUsed { get; private set; }

    private string Code => parts.Code.Input.Text;

    /// <summary>The duel code on the clipboard, or null if the clipboard doesn't contain one.</summary>
    private string? ClipboardCode => CodeField.Parse(Stage.Platform.Clipboard);

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_invite_title", Width);
        var heads = make.Paper.Paint(popup.Card, "Heads", DrawHeads);
        heads.Object.Add(new LayoutElement { IsIgnored = true });
        heads.Rect.Pivot = new(0.5f, 0);
        heads.Rect.Anchor(0.5f, 1).SizeDelta = portraitSize;

        make.MultilineText(popup.Card, "lbl_invite_text");
        var code = CodeField.Build(make, popup.Card);
        var answers = PageMaker.ButtonRow(popup.Card);
        var copy = make.RowButton(answers, "lbl_copy");
        var paste = make.RowButton(answers, "lbl_paste");
        var play = make.RowButton(answers, "lbl_play", gold: true);
        play.Object.Get<LayoutElement>()!.FlexWeight = 2;

        var footer = new SceneObject("Foot", popup.Card).Rect;
        footer.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(1, 0.5f) });
        footer.Object.Add(new LayoutElement { PreferredHeight = FooterHeight });
        var hint = make.MultilineText(footer, ShareHint);
        hint.Wraps = false;
        hint.Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        make.Paper.Text(footer, $"ver {GameManager.Version}", VersionSize, make.World.Tone(5.4f), heavy: false);

        popup.Object.Add(new InviteBattleFriendPopup(new(
            popup, heads, code,
            ExplainedButton.Create(copy), ExplainedButton.Create(paste), ExplainedButton.Create(play),
            hint)));
        popup.Object.Get<UiPanel>()!.OnShowStarted += _ =>
        {
            if (code.IsComplete) code.Input.StartEditing();
            else code.Input.Select();                       // so that the player can continue typing
        };
    }

    /// <summary>Returns a random eight-digit code. It never contains a 9.</summary>
    public static string GenerateCode() => string.Concat(Enumerable.Range(0, CodeField.Length).Select(static _ => Rnd.Random(0, 9)));

    protected override void OnEnabled()
    {
        if (Code == "") parts.Code.Input.Text = LastCode == "" ? GenerateCode() : LastCode;
        parts.Heads.Redraw();
        parts.Hint.Object.SetActive(false);
        RefreshButtons();

        bool knowsButton = ClipboardCode is null ? ShareUsed : PasteUsed;
        if (!knowsButton) OfferHint();
    }

    /// <summary>When the player returns to the game, offers to paste a code that they may have copied elsewhere.</summary>
    protected override void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus) return;
        RefreshButtons();
        if (ClipboardCode is not null) OfferHint();
    }

    /// <summary>Draws the player's head next to a dark, faceless placeholder for the friend.</summary>
    private static void DrawHeads(Paper p, Vector2 size)
    {
        p.Canvas.ClipRect(new(0, 0, size.X, size.Y));       // makes the heads appear to be behind the card
        float middle = size.X / 2, y = size.Y - HeadElevation;
        ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit().Draw(p, new(middle - HeadDistance / 2, y), HeadSize);
        var friend = P(middle + HeadDistance / 2, y);
        p.Hole(p.World.Tone(7.2f), 6, Drop(friend, HeadSize / 2, 0.4f));
        BareHead.Draw(p, friend, HeadSize, -1, new(), p.World.Tone(5));
    }

    private void OnValue_ChangedInputField(string text)
    {
        if (text == RejectedCode) parts.Code.Input.Text = "";
        parts.Hint.Object.SetActive(false);
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        parts.Play.SetUsable(parts.Code.IsComplete);
        parts.Copy.SetUsable(parts.Code.IsComplete);
        parts.Paste.SetUsable(ClipboardCode is not null);
    }

    /// <summary>After a short delay, shows a hint about the paste or copy button if that button is currently useful.</summary>
    private void OfferHint() => StartRoutine(GiveHint());

    private IEnumerator GiveHint()
    {
        yield return Wait.Seconds(HintDelay);
        if (ClipboardCode is not null && ClipboardCode != Code) ShowHint(PasteHint); // no need to paste a code that is already there
        else if (ClipboardCode is null && parts.Code.IsComplete) ShowHint(ShareHint);
    }

    private void ExplainCode() => ShowHint(WrongHint);

    /// <summary>Shows a hint below the buttons until the code changes. Pass the hint's localisation key.</summary>
    private void ShowHint(string hint)
    {
        LocalizationItem.Set(parts.Hint, hint);
        parts.Hint.Object.SetActive(true);
    }

    private void OnClick_Play()
    {
        if (parts.Frame.HasJustOpened) return;
        if (!parts.Code.IsComplete)
        {
            ExplainCode();
            parts.Code.Input.Select();                      // so that the player can continue typing
            return;
        }
        LastCode = Code;
        VersusScreen.SetFriendEntry(Code);
        UiController.SetInteractable(TournamentScreenUI.PageName, false);
        UiController.Close(PageName);
        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(VersusScreen.PageName));
    }

    private void OnClick_ShareCode()
    {
        Stage.Platform.Clipboard = Code;
        ShareUsed = true;
        RefreshButtons();
    }

    private void OnClick_PasteCode()
    {
        if (ClipboardCode is not { } code) return;
        parts.Code.Input.Text = code;
        PasteUsed = true;
    }

    /// <summary>Button that shows an explanation if the player clicks it while it is disabled.</summary>
    /// <param name="Button">The button.</param>
    /// <param name="Cover">Invisible button that covers the disabled button and receives its clicks.</param>
    private readonly record struct ExplainedButton(Button Button, Button Cover)
    {
        public static ExplainedButton Create(Button button) => new(button, PaperControls.AddExplanationButton(button));

        public void SetUsable(bool isUsable)
        {
            Button.Interactable = isUsable;
            Cover.Object.SetActive(!isUsable);
        }
    }

    private sealed record Parts(
        PopupFrame Frame, Painting Heads, CodeField Code,
        ExplainedButton Copy, ExplainedButton Paste, ExplainedButton Play,
        Label Hint);
}
