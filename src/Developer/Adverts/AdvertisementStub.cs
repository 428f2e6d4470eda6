using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>Simulated full-screen advert with a countdown. The player can skip the countdown and then close the advert.</summary>
internal sealed class AdvertisementStub : UIScript
{
    /// <summary>Canvas sorting order. Only the developer console is drawn in front of the advert.</summary>
    private const int Order = 109;

    private const float CountdownSeconds = 3, Width = 900, Height = 460, ButtonWidth = 300, ButtonHeight = 96;

    private readonly FocusScope focusScope = new();
    private readonly Parts parts;

    /// <summary>Called when the advert is closed. Receives true if it was watched to the end.</summary>
    private Action<bool>? onClosed;
    private bool isWatched;

    private AdvertisementStub(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += OnButtonPressed;
        parts.Back.Clicked = OnButtonPressed;
    }

    /// <summary>Creates a hidden advert that persists across scenes.</summary>
    public static AdvertisementStub Create()
    {
        var canvas = Canvas.Create(nameof(AdvertisementStub), order: Order);
        canvas.SortingLayer = SortingLayer.Front;
        canvas.Object.MakePersistent();
        var make = new PaperControls(PaperWorld.Camp);
        var page = make.Paint(canvas.Rect, "Advert", static (p, s) => p.Fill(p.World.Tone(7.6f), Shape.Box(0, 0, s.X, s.Y, 0)), "trial advert");
        page.IsPointerTarget = true;
        page.Rect.Stretch();

        var card = make.Paint(
            page.Rect,
            "Card",
            static (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), p.World.Tone(8), faceColor: p.World.Tone(6.4f)),
            "trial advert card",
            overhang: 30).Rect;
        card.SizeDelta = new(Width, Height);
        Add(make.Text(card, "Advert (trial)", 66, make.World.Tone(0), align: SKTextAlign.Center), 50);
        var time = Add(make.Text(card, "", 66, Style.Gold, align: SKTextAlign.Center), 170);
        var button = make.Button(card, "Skip", size: 40);
        button.Rect.Place((Width - ButtonWidth) / 2, Height - ButtonHeight - 50, ButtonWidth, ButtonHeight);

        page.Object.SetActive(false);
        var caption = button.Object.GetInChildren<Label>(includeInactive: true)!;
        return page.Object.Add(new AdvertisementStub(new(time, button, caption, page.Object.Add<UIOnHardBack>())));

        static Label Add(Label label, float top)
        {
            label.Rect.Place(0, top, Width, 96);
            return label;
        }
    }

    /// <summary>Shows the advert and starts the countdown.</summary>
    /// <param name="onClosed">Called when the advert is closed. Receives true if it was watched to the end.</param>
    public void Show(Action<bool> onClosed)
    {
        this.onClosed = onClosed;
        isWatched = false;
        Object.SetActive(true);
        parts.Caption.Text = "Skip";
        focusScope.TakeFocus(parts.Button.Object, isOnlyControl: true);
        StartRoutine(CountDown());
    }

    private IEnumerator CountDown()
    {
        for (float left = CountdownSeconds; left > 0; left -= Time.UnscaledDelta)
        {
            parts.Time.Text = $"{MathF.Ceiling(left)}";
            yield return null;
        }
        isWatched = true;
        ShowCloseButton();
    }

    private void ShowCloseButton()
    {
        parts.Time.Text = "";
        parts.Caption.Text = "Close";
    }

    private void OnButtonPressed()
    {
        if (parts.Caption.Text == "Skip")
        {
            StopAllRoutines();
            ShowCloseButton();
            return;
        }

        focusScope.ReturnFocus();
        Object.SetActive(false);
        var callback = onClosed;
        onClosed = null;
        callback?.Invoke(isWatched);
    }

    private sealed record Parts(Label Time, Button Button, Label Caption, UIOnHardBack Back);
}
