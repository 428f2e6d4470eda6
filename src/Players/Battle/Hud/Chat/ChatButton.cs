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
/// Button that opens and closes the chat. After too many messages, it is disabled and gradually fills up until it can be used again.
/// </summary>
public sealed class ChatButton : Script
{
    private const byte DisabledIconAlpha = 110;

    private readonly Archer archer;
    private readonly PaperControls make;
    private readonly Button button, explanationButton;
    private readonly UITooltipSpot tooltip;
    private bool isAiming;

    /// <param name="archer">The player's archer.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent object. The button fills its whole area.</param>
    public ChatButton(Archer archer, PaperControls make, RectTransform parent)
    {
        (this.archer, this.make) = (archer, make);
        button = make.Button(parent);
        button.Rect.Stretch();
        new SceneObject("Sign", button.Rect).Add(new Sketch { Drawer = DrawIcon, State = () => (button.State, Limit.BlockProgress, IsOpen) }).Rect.Stretch();
        explanationButton = PaperControls.AddExplanationButton(button);

        foreach (var target in new[] { button, explanationButton })
        {
            target.IsNavigable = false;
            target.Clicked += OnClick;
            target.Object.Add<ClickSound>();
        }

        // The explanation button must not ignore second clicks: each press hides its tooltip, so each click has to show it again.
        button.IgnoresSecondClick = true;
        tooltip = button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_chat") });
    }

    private static ChatLimit Limit => ChatController.I.Limit;

    private static ChatPopup Popup => RoundUI.I.Chat!;

    private static bool IsOpen => RoundUI.I.Chat is { IsShown: true };

    public void OnClick()
    {
        if (Popup.IsShown) Popup.Hide();
        else if (Limit.IsBlocked) UITooltipManager.I.ShowTooltip(tooltip.Id);
        else if (!isAiming) Popup.Show();
    }

    /// <summary>Sets whether the player is aiming. The button is disabled during that time.</summary>
    public void SetAimingLock(bool aiming) => isAiming = aiming;

    protected override void OnFrame()
    {
        button.Interactable = !Limit.IsBlocked && !isAiming;
        explanationButton.Object.SetActive(Limit.IsBlocked);
        bool isPressed = GameInputManager.Device.GetButtonState(AxisAimInput.GetDevice(archer), KeyAction.Chat) == KeyState.Down;
        if (isPressed && (Popup.IsShown || !RoundUI.IsCovered)) OnClick();
    }

    private void DrawIcon(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, make.World);
        float top = Style.StripHeight - CardParts.GetStripHeight(button.State);
        if (IsOpen)
            paper.Fill(CardParts.GetButtonColor(paper, ControlState.Pressed, isGold: false), Shape.Box(0, top, size.X, size.Y, Style.CornerRadius));

        float progress = Limit.BlockProgress;
        if (progress < 1)
        {
            canvas.Save();
            canvas.ClipPath(Shape.Box(0, top, size.X, size.Y, Style.CornerRadius), antialias: true);
            paper.Fill(make.World.Tone(0), Shape.Box(0, top + size.Y * (1 - progress), size.X, size.Y * progress));
            canvas.Restore();
        }

        Hud.ChatIcon(paper, new(size.X / 2, top + 34), button.State == ControlState.Off ? paper.Ink.WithAlpha(DisabledIconAlpha) : paper.Ink);
    }
}
