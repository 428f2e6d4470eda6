using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Button that sends an emoji or a phrase. An emoji moves while its button is highlighted. The button of an empty slot does nothing.
/// </summary>
public sealed class ChatMsgButton : Script
{
    private const float Round = 14;
    private const float Margin = 16;

    /// <summary>How far a highlighted button is raised, in canvas units.</summary>
    private const float Rise = 3;

    /// <summary>Height of the coloured strip below a highlighted button, in canvas units.</summary>
    private const float Strip = 7;

    /// <summary>Vertical position of an emoji's centre, as a fraction of the button's height.</summary>
    private const float MoodY = 0.58f;

    /// <summary>Half the width of an emoji, as a fraction of the button's height.</summary>
    private const float MoodSize = 0.46f;

    /// <summary>How far an emoji may extend above the button, in canvas units.</summary>
    private const float Over = 20;

    private readonly Button button;
    private readonly ChatMessage message;

    /// <summary>The moving emoji, visible while the button is highlighted. Null for phrases and empty slots.</summary>
    private readonly Sketch? moving;
    private double since;
    private bool isLit;

    private ChatMsgButton(Button button, ChatMessage message, Sketch? moving) => (this.button, this.message, this.moving) = (button, message, moving);

    /// <summary>Creates a button for a chat message.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the new button.</param>
    /// <param name="item">The emoji or phrase, or null for an empty slot.</param>
    public static ChatMsgButton Build(PageMaker make, RectTransform parent, CustomizationItemData? item)
    {
        ChatMsgButton? made = null;
        var button = new Button { Interactable = item is not null };
        var emoji = item is EmojiData ? Items.Emoji.First(one => one.Name == item.Name) : null;
        var face = make.Paper.Paint(
            parent, item?.Name ?? "Empty",
            () => (item is null, emoji, made?.isLit == true, button.State == ControlState.Pressed),
            Draw, "chat message", overhang: 30);
        face.IsTarget = true;
        face.Object.Add(button);

        Sketch? moving = null;
        if (emoji is not null)
        {
            moving = new SceneObject("Mood", face.Rect).Add(new Sketch
            {
                Overhang = 30,
                Drawer = (canvas, size) =>
                {
                    using var paper = new Paper(canvas, make.World);
                    DrawMood(paper, size, emoji, (float)(Time.UnscaledNow - made!.since));
                },
            });
            moving.Rect.Stretch();
        }
        else if (item is not null)
        {
            var words = make.Paper.Text(face.Rect, item.GetLocalizedName());
            words.Wraps = false;
            words.Rect.Stretch(left: Margin, right: Margin);
        }

        ChatMessage message = default;
        if (item is not null) message = new(emoji is null ? ChatMsgType.Phrase : ChatMsgType.Emoji, item.BaseType);
        made = face.Object.Add(new ChatMsgButton(button, message, moving));
        button.Clicked += made.OnClick;
        return made;

        static void Draw(Paper p, Vector2 size, (bool IsEmpty, Emoji? Emoji, bool IsLit, bool IsPressed) now)
        {
            if (now.IsEmpty)
            {
                p.Hole(p.World.Tone(1.3f), 3, Shape.Box(0, 0, size.X, size.Y, Round));
                return;
            }

            if (now.IsLit)
            {
                CardParts.Card(p, Shape.Box(0, -Rise, size.X, size.Y, Round), Style.Gold, now.IsPressed ? Rise : Strip);
            }
            else
            {
                p.Fill(p.World.Tone(0.8f), Shape.Box(0, 0, size.X, size.Y, Round));
            }
            if (now is { Emoji: { } emoji, IsLit: false }) DrawMood(p, size, emoji, 0);
        }

        static void DrawMood(Paper p, Vector2 size, Emoji emoji, float time)
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(Shape.Box(0, -Over, size.X, size.Y + Over - Rise, Round), antialias: true);
            emoji.Draw(p, new(size.X / 2, size.Y * MoodY), size.Y * MoodSize, time, Team.You);
            p.Canvas.Restore();
        }
    }

    public void OnClick() => ChatController.I.SendMessage(message);

    protected override void OnFrame()
    {
        bool wasLit = isLit;
        isLit = button.State is ControlState.Hover or ControlState.Pressed || (button.IsSelected && EventSystem.Current.ShowsFocus);
        if (isLit && !wasLit) since = Time.UnscaledNow;
        moving?.Enabled = isLit;
    }
}
