using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Button in the chat popup that sends an emoji or a phrase. Emoji are animated while highlighted. Empty slots have a disabled button.
/// </summary>
public sealed class ChatMsgButton : Script
{
    private const float CornerRadius = 14;
    private const float TextMargin = 16;

    /// <summary>How far a highlighted button is raised, in canvas units.</summary>
    private const float HighlightRise = 3;

    /// <summary>Height of the coloured strip below a highlighted button, in canvas units.</summary>
    private const float StripHeight = 7;

    /// <summary>Vertical position of an emoji's centre, as a fraction of the button's height.</summary>
    private const float EmojiY = 0.58f;

    /// <summary>Half the width of an emoji, as a fraction of the button's height.</summary>
    private const float EmojiHalfSize = 0.46f;

    /// <summary>How far an emoji may extend above the button, in canvas units.</summary>
    private const float EmojiOverhang = 20;

    private readonly Button button;
    private readonly ChatMessage message;

    /// <summary>The animated emoji, visible while the button is highlighted. Null for phrases and empty slots.</summary>
    private readonly Sketch? animatedEmoji;
    private double animationStart;
    private bool isHighlighted;

    private ChatMsgButton(Button button, ChatMessage message, Sketch? animatedEmoji) =>
        (this.button, this.message, this.animatedEmoji) = (button, message, animatedEmoji);

    /// <summary>Creates a button for a chat message.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the new button.</param>
    /// <param name="item">The emoji or phrase, or null for an empty slot.</param>
    public static ChatMsgButton Build(PageMaker make, RectTransform parent, CustomizationItemData? item)
    {
        ChatMsgButton? messageButton = null;
        var button = new Button { Interactable = item is not null };
        var emoji = item is EmojiData ? Items.Emoji.First(one => one.Name == item.Name) : null;
        var face = make.Paper.Paint(
            parent, item?.Name ?? "Empty",
            () => (item is null, emoji, messageButton?.isHighlighted == true, button.State == ControlState.Pressed),
            Draw, "chat message", overhang: 30);
        face.IsPointerTarget = true;
        face.Object.Add(button);

        Sketch? animatedEmoji = null;
        if (emoji is not null)
        {
            animatedEmoji = new SceneObject("Mood", face.Rect).Add(new Sketch
            {
                Overhang = 30,
                Drawer = (canvas, size) =>
                {
                    using var paper = new Paper(canvas, make.World);
                    DrawEmoji(paper, size, emoji, (float)(Time.UnscaledNow - messageButton!.animationStart));
                },
            });
            animatedEmoji.Rect.Stretch();
        }
        else if (item is not null)
        {
            var label = make.Paper.Text(face.Rect, item.GetLocalizedName());
            label.Wraps = false;
            label.Rect.Stretch(left: TextMargin, right: TextMargin);
        }

        ChatMessage message = default;
        if (item is not null) message = new(emoji is null ? ChatMsgType.Phrase : ChatMsgType.Emoji, item.BaseType);
        messageButton = face.Object.Add(new ChatMsgButton(button, message, animatedEmoji));
        button.Clicked += messageButton.OnClick;
        return messageButton;

        static void Draw(Paper p, Vector2 size, (bool IsEmpty, Emoji? Emoji, bool IsLit, bool IsPressed) state)
        {
            if (state.IsEmpty)
            {
                p.Hole(p.World.Tone(1.3f), 3, Shape.Box(0, 0, size.X, size.Y, CornerRadius));
                return;
            }

            if (state.IsLit)
            {
                CardParts.Card(p, Shape.Box(0, -HighlightRise, size.X, size.Y, CornerRadius), Style.Gold, state.IsPressed ? HighlightRise : StripHeight);
            }
            else
            {
                p.Fill(p.World.Tone(0.8f), Shape.Box(0, 0, size.X, size.Y, CornerRadius));
            }
            if (state is { Emoji: { } emoji, IsLit: false }) DrawEmoji(p, size, emoji, 0);
        }

        static void DrawEmoji(Paper p, Vector2 size, Emoji emoji, float time)
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(Shape.Box(0, -EmojiOverhang, size.X, size.Y + EmojiOverhang - HighlightRise, CornerRadius), antialias: true);
            emoji.Draw(p, new(size.X / 2, size.Y * EmojiY), size.Y * EmojiHalfSize, time, Team.You);
            p.Canvas.Restore();
        }
    }

    /// <summary>
    /// Sends the message, unless the popup is already closing. Otherwise, a double click would send it twice.
    /// </summary>
    public void OnClick()
    {
        if (RoundUI.I.Chat is { IsShown: true }) ChatController.I.SendMessage(message);
    }

    protected override void OnFrame()
    {
        bool wasHighlighted = isHighlighted;
        isHighlighted = button.State is ControlState.Hover or ControlState.Pressed || (button.IsSelected && EventSystem.Current.ShowsFocus);
        if (isHighlighted && !wasHighlighted) animationStart = Time.UnscaledNow;
        animatedEmoji?.Enabled = isHighlighted;
    }
}
