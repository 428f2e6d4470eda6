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

    /// <summary>Padding above and below the text, in canvas units.</summary>
    private const float PadY = 22;

    /// <summary>Minimum distance from the bubble to the left and right edges of the screen, in canvas units.</summary>
    private const float SideMargin = 12;

    /// <summary>Minimum distance from the bubble to the top of the screen, in canvas units. Leaves space for the player panels.</summary>
    private const float TopMargin = 150;

    /// <summary>Minimum distance from the bubble to the bottom of the screen, in canvas units.</summary>
    private const float BottomMargin = 135;

    /// <summary>Distance from the top of the screen to the tip of the tail if the speaker is off screen, in canvas units.</summary>
    private const float OffScreenTop = 262;

    /// <summary>Length of the visible part of the tail if the speaker is off screen, in canvas units.</summary>
    private const float OffScreenTailLength = 32;

    /// <summary>How far the tail's tip is above the centre of the bubble if the speaker is off screen, in canvas units.</summary>
    private const float OffScreenTailRise = 8;

    /// <summary>How quickly the bubble follows the speaker, per second. Higher values follow more closely.</summary>
    private const float FollowRate = 2;

    /// <summary>How quickly the bubble slides to or from the edge of the screen, per second. Higher values are faster.</summary>
    private const float SlideRate = 9;

    /// <summary>
    /// Offset from the archer's <see cref="BodyStuff.SpeechPoint"/> to the tip of the tail, in head heights. Positive x is the direction
    /// that the archer faces.
    /// </summary>
    private static readonly Vector2 tailOffset = new(0.8f, -0.45f);

    private readonly Archer archer;
    private readonly Painting card, stickerPicture;
    private readonly Label phraseLabel;
    private readonly Sketch emojiPicture;
    private readonly Animator animator;

    /// <summary>Direction that the archer faces: 1 is right, -1 is left.</summary>
    private readonly int facing;
    private Emoji? emoji;
    private Item? sticker;

    /// <summary>World position of the tail's tip. Follows the archer smoothly.</summary>
    private Vector2 tailPosition;

    /// <summary>Temporary offset that makes the bubble slide to a new position instead of jumping there, in canvas units.</summary>
    private Vector2 slideOffset;
    private float messageTime;
    private bool isSpeakerOffScreen;

    /// <param name="archer">The archer whose messages are shown.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="tail">Parent of the bubble, positioned at the tip of the tail.</param>
    public ChatRecieveBubble(Archer archer, PaperControls make, RectTransform tail)
    {
        this.archer = archer;
        facing = archer.Side == Side.Left ? 1 : -1;
        tail.SizeDelta = default;
        card = make.Paint(
            tail, "Card",
            () => (Facing: facing, IsOffScreen: isSpeakerOffScreen, archer.Team),
            static (p, s, state) => Bubble.DrawEmptyBubble(p, s.X, s.Y, state.Facing, state.IsOffScreen, state.Team), overhang: 70);
        card.Rect.Pivot = new(0, 1);

        phraseLabel = make.Text(card.Rect, "", align: SKTextAlign.Center);
        phraseLabel.HasEvenLines = true;
        phraseLabel.Rect.SizeDelta = new(Bubble.MaxTextWidth, 300);

        emojiPicture = new SceneObject("Mood", card.Rect).Add(new Sketch { Drawer = DrawEmoji, Overhang = 60 });
        emojiPicture.Rect.Stretch();
        stickerPicture = make.Paint(
            card.Rect, "Mark",
            () => (Facing: facing, Sticker: sticker),
            static (p, s, state) => Bubble.DrawMoodSticker(p, default, s.X, state.Facing, state.Sticker!), overhang: 50);
        stickerPicture.Rect.Stretch();
        animator = PaperMotion.Tip(tail, OpenAnim, CloseAnim);
        animator.Ended += trigger =>
        {
            if (trigger == CloseAnim && !IsShown) card.Object.SetActive(false);
        };
        card.Object.SetActive(false);
    }

    public bool IsShown { get; private set; }

    public Side Side => archer.Side;

    private static ChatSettings Settings => SettingsProvider.GetChatSettings();

    /// <summary>Shows a message. Replaces the previous one if it is still visible.</summary>
    public void OnMessage(ChatMessage message)
    {
        var look = Settings.GetMood(message);
        bool isPhrase = message.MsgType == ChatMsgType.Phrase;
        phraseLabel.Text = isPhrase ? SettingsProvider.GetPhraseSettings().GetPhrase((PhraseType)message.Value).GetLocalizedName() : "";
        emoji = isPhrase ? null : Items.Emoji.First(one => one.Name == $"{(EmojiType)message.Value}");
        sticker = isPhrase && look is not null ? Items.All[$"{look.Sticker}"] : null;

        phraseLabel.Enabled = isPhrase;
        emojiPicture.Enabled = !isPhrase;
        stickerPicture.Enabled = sticker is not null;
        card.Rect.SizeDelta = isPhrase
            ? new(MathF.Ceiling(phraseLabel.Layout.Width) + 2 * Bubble.TextPadding, MathF.Ceiling(phraseLabel.Layout.Height) + 2 * PadY)
            : new(Bubble.EmojiCardSize);

        IsShown = true;
        messageTime = Time.Now;
        tailPosition = TailTarget;
        card.Object.SetActive(true);
        animator.SetTrigger(OpenAnim);
        if (look is not null) SoundManager.PlaySound(look.Sound);
        UpdatePosition(atOnce: true);
    }

    protected override void OnCreated()
    {
        var chat = ChatController.I;
        if (archer.IsPlayer) Listen(() => chat.MessageSent += OnMessage, () => chat.MessageSent -= OnMessage);
        else Listen(() => chat.MessageReceived += OnMessage, () => chat.MessageReceived -= OnMessage);
    }

    protected override void OnLateFrame()
    {
        if (!card.Object.IsActive) return;
        tailPosition = Vector2.Lerp(tailPosition, TailTarget, MathF.Min(1, FollowRate * Time.Delta));
        slideOffset *= 1 - MathF.Min(1, SlideRate * Time.Delta);
        UpdatePosition();
        if (!IsShown || Time.Now < messageTime + Settings.RecievedBubbleDuration) return;
        IsShown = false;
        animator.SetTrigger(CloseAnim);
    }

    /// <summary>World position that the tip of the tail moves towards, in front of the archer's face.</summary>
    private Vector2 TailTarget => archer.Body.Stuff.SpeechPoint.Position.XY() + new Vector2(facing * tailOffset.X, tailOffset.Y) * Wispling.WorldHeadHeight;

    /// <summary>
    /// Updates the bubble's position and keeps all of it on screen. If <paramref name="atOnce"/> is false, it slides to or from the edge of
    /// the screen.
    /// </summary>
    private void UpdatePosition(bool atOnce = false)
    {
        var tail = Object.Rect;
        var oldCardPosition = tail.AnchoredPosition + card.Rect.AnchoredPosition;
        bool wasOffScreen = isSpeakerOffScreen;
        var screen = ((RectTransform)Transform.Parent!).Rect;
        var position = Canvas.ToLocal((RectTransform)Transform.Parent!, RoundCamera.I.MainCam.ToScreen(new(tailPosition, 0)).XY());
        var size = card.Rect.Size;

        isSpeakerOffScreen = !screen.Contains(position);
        if (isSpeakerOffScreen)
        {
            position = new(facing > 0 ? screen.Left + SideMargin : screen.Right - SideMargin, screen.Top - OffScreenTop);
            card.Rect.AnchoredPosition = new(facing > 0 ? OffScreenTailLength : -OffScreenTailLength - size.X, size.Y / 2 - OffScreenTailRise);
        }
        else
        {
            float outer = SideMargin + Bubble.TailOffset, inner = SideMargin + size.X - Bubble.TailOffset;
            var (leftMargin, rightMargin) = facing > 0 ? (outer, inner) : (inner, outer);
            position.X = position.X.Clamp(screen.Left + leftMargin, screen.Right - rightMargin);
            position.Y = position.Y.Clamp(screen.Bottom + BottomMargin, screen.Top - TopMargin - size.Y - Bubble.TailLength);
            card.Rect.AnchoredPosition = new(facing > 0 ? -Bubble.TailOffset : Bubble.TailOffset - size.X, size.Y + Bubble.TailLength);
        }

        if (atOnce) slideOffset = default;
        else if (isSpeakerOffScreen != wasOffScreen)
            slideOffset = oldCardPosition - card.Rect.AnchoredPosition - (position - screen.Center);
        tail.AnchoredPosition = position - screen.Center + slideOffset;
    }

    private void DrawEmoji(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, Level.LevelController.PaperWorld);
        if (emoji is not null) Bubble.DrawEmoji(paper, emoji, Time.Now - messageTime, archer.Team);
    }
}
