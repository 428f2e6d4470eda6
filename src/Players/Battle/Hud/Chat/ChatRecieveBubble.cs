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

/// <summary>What an archer says, before his face for a few seconds. Who is out of sight speaks from the edge of the screen.</summary>
public sealed class ChatRecieveBubble : UIScript
{
    private const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    /// <summary>Of the text's height, for the card.</summary>
    private const float PadY = 22;

    /// <summary>Units that stay free: beside it, above it for the panels, and below it.</summary>
    private const float Edge = 12, Top = 150, Bottom = 135;

    /// <summary>Below the upper edge of the screen, for who is out of sight.</summary>
    private const float BeyondTop = 262;

    /// <summary>The tail of a card that hangs at the edge: how much of it is seen, and how far above the card's middle it ends.</summary>
    private const float BeyondTail = 32, BeyondRise = 8;

    /// <summary>So much of the way that is left the card follows its speaker in a second.</summary>
    private const float FollowRate = 2;

    /// <summary>So much of the way between its speaker and the edge the card goes in a second, when he comes into sight or leaves it.</summary>
    private const float SlideRate = 9;

    /// <summary>From above his head to the end of the tail, in heads.</summary>
    private static readonly Vector2 face = new(0.8f, -0.45f);

    private readonly Archer archer;
    private readonly Painting ground, mark;
    private readonly Label words;
    private readonly Sketch mood;
    private readonly Animator animator;
    private readonly int side;
    private Emoji? emoji;
    private Item? sticker;
    private Vector2 speaker, slide;
    private float since;
    private bool isFromBeyond;

    /// <param name="archer">Who speaks.</param>
    /// <param name="make">Of the battle's world.</param>
    /// <param name="tail">A rectangle of no size, which goes where its tail ends.</param>
    public ChatRecieveBubble(Archer archer, PaperControls make, RectTransform tail)
    {
        this.archer = archer;
        side = archer.Side == Side.Left ? 1 : -1;
        tail.SizeDelta = default;
        ground = make.Paint(tail, "Card", () => (side, isFromBeyond, archer.Team), static (p, s, now) => Bubble.Ground(p, s.X, s.Y, now.side, now.isFromBeyond, now.Team), overhang: 70);
        ground.Rect.Pivot = new(0, 1);
        words = make.Text(ground.Rect, "", align: SKTextAlign.Center);
        words.HasEvenLines = true;
        words.Rect.SizeDelta = new(Bubble.WidestText, 300);
        mood = new SceneObject("Mood", ground.Rect).Add(new Sketch { Drawer = DrawMood, Overhang = 60 });
        mood.Rect.Stretch();
        mark = make.Paint(ground.Rect, "Mark", () => (side, sticker), static (p, s, now) => Bubble.Mark(p, default, s.X, now.side, now.sticker!), overhang: 50);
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

    /// <summary>In the place of what he said before.</summary>
    public void OnMessage(ChatMessage message)
    {
        var look = Settings.GetMood(message);
        bool isPhrase = message.MsgType == ChatMsgType.Phrase;
        words.Text = isPhrase ? SettingsProvider.GetPhraseSettings().GetPhrase((PhraseType)message.Value).GetLocalizedName() : "";
        emoji = isPhrase ? null : Items.Emoji.First(one => one.Name == $"{(EmojiType)message.Value}");
        sticker = isPhrase && look is not null ? Items.All[$"{look.Sticker}"] : null;
        (words.Enabled, mood.Enabled, mark.Enabled) = (isPhrase, !isPhrase, sticker is not null);
        ground.Rect.SizeDelta = isPhrase
            ? new(MathF.Ceiling(words.Layout.Width) + 2 * Bubble.Pad, MathF.Ceiling(words.Layout.Height) + 2 * PadY) : new(Bubble.MoodSize);
        (IsShown, since, speaker) = (true, Time.Now, Mouth);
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

    private Vector2 Mouth => archer.Body.Stuff.SpeechPoint.Position.XY() + new Vector2(side * face.X, face.Y) * Wispling.WorldHead;

    /// <summary>The whole card stays on the screen.</summary>
    private void Place(bool atOnce = false)
    {
        var tail = Object.Rect;
        var (card, wasBeyond) = (tail.AnchoredPosition + ground.Rect.AnchoredPosition, isFromBeyond);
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
        else if (isFromBeyond != wasBeyond) slide = card - ground.Rect.AnchoredPosition - (at - screen.Center);
        tail.AnchoredPosition = at - screen.Center + slide;
    }

    private void DrawMood(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, Level.LevelController.PaperWorld);
        if (emoji is not null) Bubble.Mood(paper, emoji, Time.Now - since, archer.Team);
    }
}
