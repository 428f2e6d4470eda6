using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.Menus;

/// <summary>Asks for the player's name. The player's archer peeks over the top of the card.</summary>
public class NameInputOverlayPopup : StandardOverlayPopup
{
    private const float Width = 720;

    /// <summary>Height of the archer's head, in canvas units.</summary>
    private const float HeadHeight = 150;

    /// <summary>Distance from the top of the card up to the centre of the archer's head, in canvas units.</summary>
    private const float HeadOverCard = 40;

    private static readonly Vector2 portraitSize = new(360, 330);

    private readonly TextField name;
    private readonly Painting portrait;

    /// <summary>Whether a more important popup has replaced this one. The text that the player has typed then stays.</summary>
    private bool isReplaced;

    private protected NameInputOverlayPopup(PopupFrame frame, TextField name, Painting portrait, Button ok) : base(frame)
    {
        (this.name, this.portrait) = (name, portrait);
        name.Accepts = ValidateChar;
        name.Submitted += _ => Accept();
        // Gamepads can't type, so the game suggests a name.
        name.PadPressed += () =>
        {
            name.Text = PlayerNames.Suggest();
            ok.Select();
        };
        OnClick(ok, Accept);
        frame.Closed = Close;
    }

    /// <summary>Called with the entered name after the player confirms it.</summary>
    private protected Action<string>? NameEntered { get; set; }

    private protected string InitialName
    {
        set
        {
            if (!isReplaced) name.Text = value;
        }
    }

    public static NameInputOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, "NameInput", "lbl_name_title", Width);
        var (name, portrait, ok) = BuildCard(make, frame);
        return frame.Object.Add(new NameInputOverlayPopup(frame, name, portrait, ok));
    }

    public static bool ValidateChar(string text, int index, char character) => PlayerNames.Accepts(character);

    public override void Setup(object[] args)
    {
        NameEntered = null;
        InitialName = ProfileManager.Profile.PlayerName;
    }

    public override void Show()
    {
        portrait.Redraw();
        base.Show();
        name.StartEditing();
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        isReplaced = !notify;
    }

    private protected static (TextField Name, Painting Portrait, Button Ok) BuildCard(PageMaker make, PopupFrame frame)
    {
        var portrait = make.Paper.Paint(frame.Card, "Portrait", DrawPortrait);
        portrait.Object.Add(new LayoutElement { IsIgnored = true });
        portrait.Rect.Pivot = new(0.5f, 0);
        portrait.Rect.Anchor(0.5f, 1).SizeDelta = portraitSize;

        var name = make.Field(frame.Card, "lbl_name_hint", PlayerNames.MaxLength);
        var ok = make.RowButton(PageMaker.ButtonRow(frame.Card), "lbl_name_ok", gold: true);
        return (name, portrait, ok);
    }

    private static void DrawPortrait(Paper paper, Vector2 size)
    {
        paper.Canvas.ClipRect(new SKRect(0, 0, size.X, size.Y)); // the card covers the rest
        ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit().Draw(paper, new(size.X / 2, size.Y - HeadOverCard), HeadHeight);
    }

    private void Accept()
    {
        if (!IsShown) return;
        if (string.IsNullOrWhiteSpace(name.Text))
        {
            name.StartEditing();
            return;
        }

        ProfileManager.Profile.PlayerName = name.Text;
        if (PlayerLevelPanel.Exists) PlayerLevelPanel.I.SetPlayerName(name.Text);
        AnalyticsAggregator.SetUserProperty(AnalyticsUserProperty.CustomerUserID, ProfileManager.GetPlayerId());
        NameEntered?.Invoke(name.Text);
        Close();
    }
}
