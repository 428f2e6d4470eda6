using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// Speech bubble that shows an archer's chat message for a few seconds. If the archer is off screen, the bubble appears at the edge of
/// the screen.
/// </summary>
public sealed class ChatRecieveBubble : UIScript
{
    private const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    /// <summary>Space above and below the text, in canvas units.</summary>
    private const float PadY = 22;

    /// <summary>Minimum distance from the bubble to the left and right edges of the screen, in canvas units.</summary>
    private const float Edge = 12;

    /// <summary>Minimum distance from the bubble to the top of the screen, in canvas units. Leaves space for the player panels.</summary>
    private const float Top = 150;

    /// <summary>Minimum distance from the bubble to the bottom of the screen, in canvas units.</summary>
    private const float Bottom = 135;

    /// <summary>Distance from the top of the screen to the tail's end if the speaker is off screen, in canvas units.</summary>
    private const float BeyondTop = 262;

    /// <summary>Length of the visible part of the tail if the speaker is off screen, in canvas units.</summary>
    private const float BeyondTail = 32;

    /// <summary>Height of the tail's end above the centre of the card if the speaker is off screen, in canvas units.</summary>
    private const float BeyondRise = 8;

    /// <summary>How quickly the bubble follows the speaker, per second. Higher values follow more closely.</summary>
    private const float FollowRate = 2;

    /// <summary>How quickly the bubble slides to or from the edge of the screen, per second. Higher values are faster.</summary>
    private const float SlideRate = 9;

    /// <summary>
    /// Offset from the archer's <see cref="BodyStuff.SpeechPoint"/> to the end of the tail, in head heights. Positive x points forwards.
    /// </summary>
    private static readonly Vector2 face = new(0.8f, -0.45f);

    private readonly Archer archer;
    private readonly Painting ground, mark;
    private readonly Label words;
    private readonly Sketch mood;
    private readonly Animator animator;

    /// <summary>1 if the archer stands on the left, -1 if they stand on the right.</summary>
    private readonly int side;
    private Emoji? emoji;
    private Item? sticker;

    /// <summary>World position of the tail's end. Follows the archer smoothly.</summary>
    private Vector2 speaker;

    /// <summary>Temporary offset that makes the bubble slide to a new position instead of jumping there, in canvas units.</summary>
    private Vector2 slide;
    private float since;
    private bool isFromBeyond;

    /// <param name="archer">The archer who speaks.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="tail">Parent of the bubble. Marks the point where the tail ends.</param>
    public ChatRecieveBubble(Archer archer, PaperControls make, RectTransform tail)
    {
        this.archer = archer;
        side = archer.Side == Side.Left ? 1 : -1;
        tail.SizeDelta = default;
        ground = make.Paint(
            tail, "Card",
            () => (Facing: side, IsOffScreen: isFromBeyond, archer.Team),
            static (p, s, state) => Bubble.Ground(p, s.X, s.Y, state.Facing, state.IsOffScreen, state.Team), overhang: 70);
        ground.Rect.Pivot = new(0, 1);

        words = make.Text(ground.Rect, "", align: SKTextAlign.Center);
        words.HasEvenLines = true;
        words.Rect.SizeDelta = new(Bubble.WidestText, 300);

        mood = new SceneObject("Mood", ground.Rect).Add(new Sketch { Drawer = DrawMood, Overhang = 60 });
        mood.Rect.Stretch();
        mark = make.Paint(
            ground.Rect, "Mark",
            () => (Facing: side, Sticker: sticker),
            static (p, s, state) => Bubble.Mark(p, default, s.X, state.Facing, state.Sticker!), overhang: 50);
        mark.Rect.Stretch();
        animator = PaperMotion.Tip(tail, OpenAnim, CloseAnim);
        animator.Ended += trigger =>
        {
            if (trigger == CloseAnim && !IsShown) ground.Object.SetActive(false);
        };
        ground.Object.SetActive(false);
    }

    public bool IsShown { get; private set; }

    public Side Side => archer.Side;

    private static ChatSettings Settings => SettingsProvider.GetChatSettings();

    /// <summary>Shows a message. Replaces the previous one if that is still visible.</summary>
    public void OnMessage(ChatMessage message)
    {
        var look = Settings.GetMood(message);
        bool isPhrase = message.MsgType == ChatMsgType.Phrase;
        words.Text = isPhrase ? SettingsProvider.GetPhraseSettings().GetPhrase((PhraseType)message.Value).GetLocalizedName() : "";
        emoji = isPhrase ? null : Items.Emoji.First(one => one.Name == $"{(EmojiType)message.Value}");
        sticker = isPhrase && look is not null ? Items.All[$"{look.Sticker}"] : null;

        words.Enabled = isPhrase;
        mood.Enabled = !isPhrase;
        mark.Enabled = sticker is not null;
        ground.Rect.SizeDelta = isPhrase
            ? new(MathF.Ceiling(words.Layout.Width) + 2 * Bubble.Pad, MathF.Ceiling(words.Layout.Height) + 2 * PadY) : new(Bubble.MoodSize);

        IsShown = true;
        since = Time.Now;
        speaker = Mouth;
        ground.Object.SetActive(true);
        animator.SetTrigger(OpenAnim);
        if (look is not null) SoundManager.PlaySound(look.Sound);
        Place(atOnce: true);
    }

    protected override void OnCreated()
    {
        var chat = ChatController.I;
        if (archer.IsPlayer) Listen(() => chat.MessageSent += OnMessage, () => chat.MessageSent -= OnMessage);
        else Listen(() => chat.MessageReceived += OnMessage, () => chat.MessageReceived -= OnMessage);
    }

    protected override void OnLateFrame()
    {
        if (!ground.Object.IsActive) return;
        speaker = Vector2.Lerp(speaker, Mouth, MathF.Min(1, FollowRate * Time.Delta));
        slide *= 1 - MathF.Min(1, SlideRate * Time.Delta);
        Place();
        if (!IsShown || Time.Now < since + Settings.RecievedBubbleDuration) return;
        IsShown = false;
        animator.SetTrigger(CloseAnim);
    }

    /// <summary>World position where the tail of the bubble should end, in front of the archer's face.</summary>
    private Vector2 Mouth => archer.Body.Stuff.SpeechPoint.Position.XY() + new Vector2(side * face.X, face.Y) * Wispling.WorldHead;

    /// <summary>Places the bubble so that its whole card stays on the screen.</summary>
    private void Place(bool atOnce = false)
    {
        var tail = Object.Rect;
        var oldCardPosition = tail.AnchoredPosition + ground.Rect.AnchoredPosition;
        bool wasBeyond = isFromBeyond;
        var screen = ((RectTransform)Transform.Parent!).Rect;
        var at = Canvas.ToLocal((RectTransform)Transform.Parent!, RoundCamera.I.MainCam.ToScreen(new(speaker, 0)).XY());
        var size = ground.Rect.Size;

        isFromBeyond = !screen.Contains(at);
        if (isFromBeyond)
        {
            at = new(side > 0 ? screen.Left + Edge : screen.Right - Edge, screen.Top - BeyondTop);
            ground.Rect.AnchoredPosition = new(side > 0 ? BeyondTail : -BeyondTail - size.X, size.Y / 2 - BeyondRise);
        }
        else
        {
            float outer = Edge + Bubble.Lead, inner = Edge + size.X - Bubble.Lead;
            at.X = at.X.Clamp(screen.Left + (side > 0 ? outer : inner), screen.Right - (side > 0 ? inner : outer));
            at.Y = at.Y.Clamp(screen.Bottom + Bottom, screen.Top - Top - size.Y - Bubble.TailLength);
            ground.Rect.AnchoredPosition = new(side > 0 ? -Bubble.Lead : Bubble.Lead - size.X, size.Y + Bubble.TailLength);
        }

        if (atOnce) slide = default;
        else if (isFromBeyond != wasBeyond) slide = oldCardPosition - ground.Rect.AnchoredPosition - (at - screen.Center);
        tail.AnchoredPosition = at - screen.Center + slide;
    }

    private void DrawMood(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, Level.LevelController.PaperWorld);
        if (emoji is not null) Bubble.Mood(paper, emoji, Time.Now - since, archer.Team);
    }
}
