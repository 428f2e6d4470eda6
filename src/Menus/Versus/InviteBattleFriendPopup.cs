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

/// <summary>Two friends type the same eight digits and meet. One makes them up here and tells the other, in whatever way they talk.</summary>
public sealed class InviteBattleFriendPopup : Script
{
    public const string PageName = "InviteBattleFreindPopup";

    private const string NoCode = "00000000", ShareHint = "lbl_invite_tooltip_share", PasteHint = "lbl_invite_tooltip_paste", WrongHint = "lbl_invite_tooltip_wrong";
    private const float Width = CodeField.Width + 2 * 40, HintDelay = 0.5f, FootHeight = 36, VersionSize = 20, Head = 150, HeadsApart = 300, HeadOverCard = 30;

    private static readonly Vector2 portraitSize = new(700, 330);

    private readonly Parts parts;

    private InviteBattleFriendPopup(Parts parts)
    {
        this.parts = parts;
        parts.Code.Text.TextChanged += OnValue_ChangedInputField;
        parts.Code.Text.Submitted += _ => OnClick_Play();
        parts.Play.Button.Clicked += OnClick_Play;
        parts.Copy.Button.Clicked += OnClick_ShareCode;
        parts.Paste.Button.Clicked += OnClick_PasteCode;
        foreach (var step in new[] { parts.Play, parts.Copy, parts.Paste }) step.Reason.Clicked += ExplainCode;
    }

    /// <summary>Of the last duel with a friend.</summary>
    public static string LastCode { get; private set; } = "";

    /// <summary>The player knows by now what the buttons are for.</summary>
    public static bool PasteUsed { get; private set; }

    /// <inheritdoc cref="PasteUsed"/>
    public static bool ShareUsed { get; private set; }

    private string Code => parts.Code.Text.Text;

    private string? Copied => CodeField.Read(Stage.Platform.Clipboard);

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_invite_title", Width);
        var heads = make.Paper.Paint(popup.Card, "Heads", DrawHeads);
        heads.Object.Add(new LayoutElement { IsIgnored = true });
        heads.Rect.Pivot = new(0.5f, 0);
        heads.Rect.Anchor(0.5f, 1).SizeDelta = portraitSize;
        make.Sentence(popup.Card, "lbl_invite_text");
        var code = CodeField.Build(make, popup.Card);
        var answers = PageMaker.Answers(popup.Card);
        Button copy = make.Answer(answers, "lbl_copy"), paste = make.Answer(answers, "lbl_paste"), play = make.Answer(answers, "lbl_play", gold: true);
        play.Object.Get<LayoutElement>()!.Flexible = 2;
        var foot = new SceneObject("Foot", popup.Card).Rect;
        foot.Object.Add(new HorizontalLayout { Spacing = 26, Alignment = new(1, 0.5f) });
        foot.Object.Add(new LayoutElement { PreferredHeight = FootHeight });
        var hint = make.Sentence(foot, ShareHint);
        hint.Wraps = false;
        hint.Object.Add(new LayoutElement { Flexible = 1, Yields = true });
        make.Paper.Text(foot, $"ver {GameManager.Version}", VersionSize, make.World.Tone(5.4f), heavy: false);
        popup.Object.Add(new InviteBattleFriendPopup(new(heads, code, Step.Of(copy), Step.Of(paste), Step.Of(play), hint)));
        popup.Object.Get<UiPanel>()!.OnShowStarted += _ =>
        {
            if (code.IsComplete) code.Text.StartEditing();
            else code.Text.Select();                        // he writes on
        };
    }

    /// <summary>Digits from 0 to 8.</summary>
    public static string GenerateCode() => string.Concat(Enumerable.Range(0, CodeField.Length).Select(static _ => Rnd.Random(0, 9)));

    protected override void OnEnabled()
    {
        if (Code == "") parts.Code.Text.Text = LastCode == "" ? GenerateCode() : LastCode;
        parts.Heads.Redraw();
        parts.Hint.Object.SetActive(false);
        RefreshButtons();
        if (Copied is null ? !ShareUsed : !PasteUsed) OfferHint();
    }

    /// <summary>The player may have fetched the code from where his friend has written it.</summary>
    protected override void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus) return;
        RefreshButtons();
        if (Copied is not null) OfferHint();
    }

    /// <summary>The friend is a hole until he comes.</summary>
    private static void DrawHeads(Paper p, Vector2 size)
    {
        p.Canvas.ClipRect(new(0, 0, size.X, size.Y));       // the card hides the rest
        float middle = size.X / 2, y = size.Y - HeadOverCard;
        ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit().Draw(p, new(middle - HeadsApart / 2, y), Head);
        var friend = P(middle + HeadsApart / 2, y);
        p.Hole(p.World.Tone(7.2f), 6, Drop(friend, Head / 2, 0.4f));
        Skull.Draw(p, friend, Head, -1, new(), p.World.Tone(5));
    }

    private void OnValue_ChangedInputField(string text)
    {
        if (text == NoCode) parts.Code.Text.Text = "";
        parts.Hint.Object.SetActive(false);
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        parts.Play.SetUsable(parts.Code.IsComplete);
        parts.Copy.SetUsable(parts.Code.IsComplete);
        parts.Paste.SetUsable(Copied is not null);
    }

    private void OfferHint() => StartRoutine(GiveHint());

    private IEnumerator GiveHint()
    {
        yield return Wait.Seconds(HintDelay);
        if (Copied is not null && Copied != Code) Show(PasteHint);     // what stands there already needn't be pasted
        else if (Copied is null && parts.Code.IsComplete) Show(ShareHint);
    }

    private void ExplainCode() => Show(WrongHint);

    /// <summary>Below the buttons, until another code stands there.</summary>
    private void Show(string hint)
    {
        LocalizationItem.Set(parts.Hint, hint);
        parts.Hint.Object.SetActive(true);
    }

    private void OnClick_Play()
    {
        if (!parts.Code.IsComplete)
        {
            ExplainCode();
            parts.Code.Text.Select();                       // he writes on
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
        if (Copied is not { } code) return;
        parts.Code.Text.Text = code;
        PasteUsed = true;
    }

    /// <summary>A button that says why when it is pressed while it is off.</summary>
    private readonly record struct Step(Button Button, Button Reason)
    {
        public static Step Of(Button button) => new(button, PaperControls.AddReason(button));

        public void SetUsable(bool isUsable)
        {
            Button.Interactable = isUsable;
            Reason.Object.SetActive(!isUsable);
        }
    }

    private sealed record Parts(Painting Heads, CodeField Code, Step Copy, Step Paste, Step Play, Label Hint);
}
