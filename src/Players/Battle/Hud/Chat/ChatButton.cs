using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// Button that opens and closes the chat. After too many messages, it is disabled for a while and gradually fills up until it works again.
/// </summary>
public sealed class ChatButton : Script
{
    private const byte Faint = 110;

    private readonly Archer archer;
    private readonly PaperControls make;
    private readonly Button button, reason;
    private readonly UITooltipSpot tip;
    private bool isAiming;

    /// <param name="archer">The player's archer.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="place">Parent object, which the button fills.</param>
    public ChatButton(Archer archer, PaperControls make, RectTransform place)
    {
        (this.archer, this.make) = (archer, make);
        button = make.Button(place);
        button.Rect.Stretch();
        new SceneObject("Sign", button.Rect).Add(new Sketch { Drawer = DrawSign, State = () => (button.State, Limit.Part, IsOpen) }).Rect.Stretch();
        reason = PaperControls.AddReason(button);

        foreach (var target in new[] { button, reason })
        {
            target.IsNavigable = false;
            target.Clicked += OnClick;
            target.Object.Add<ClickSound>();
        }

        // Only for the visible button. The other one needs every click, because each press hides the tooltip that its click shows.
        button.IsSwitch = true;
        tip = button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_chat") });
    }

    private static ChatLimit Limit => ChatController.I.Limit;

    private static ChatPopup Popup => RoundUI.I.Chat!;

    private static bool IsOpen => RoundUI.I.Chat is { IsShown: true };

    public void OnClick()
    {
        if (Popup.IsShown) Popup.Hide();
        else if (Limit.IsSilent) UITooltipManager.I.ShowTooltip(tip.Id);
        else if (!isAiming) Popup.Show();
    }

    /// <summary>Disables the button while the player is aiming.</summary>
    public void SetAimingLock(bool aiming) => isAiming = aiming;

    protected override void OnFrame()
    {
        button.Interactable = !Limit.IsSilent && !isAiming;
        reason.Object.SetActive(Limit.IsSilent);
        bool isPressed = GameInputManager.Device.GetButtonState(AxisAimInput.DeviceOf(archer), KeyAction.Chat) == KeyState.Down;
        if (isPressed && (Popup.IsShown || !RoundUI.IsCovered)) OnClick();
    }

    private void DrawSign(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, make.World);
        float top = Style.Strip - CardParts.Show(button.State);
        if (IsOpen)
            paper.Fill(CardParts.ButtonFace(paper, ControlState.Pressed, gold: false), Shape.Box(0, top, size.X, size.Y, Style.Round));

        float progress = Limit.Part;
        if (progress < 1)
        {
            canvas.Save();
            canvas.ClipPath(Shape.Box(0, top, size.X, size.Y, Style.Round), antialias: true);
            paper.Fill(make.World.Tone(0), Shape.Box(0, top + size.Y * (1 - progress), size.X, size.Y * progress));
            canvas.Restore();
        }

        Hud.ChatSign(paper, new(size.X / 2, top + 34), button.State == ControlState.Off ? paper.Ink.WithAlpha(Faint) : paper.Ink);
    }
}
