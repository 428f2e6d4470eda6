using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows a phrase or a static emoji image on a card.</summary>
internal sealed class ChatItemView(Painting emojiPicture, Label label)
{
    /// <summary>Centre of an emoji within its square, as fractions of the square's size.</summary>
    private const float EmojiX = 0.48f, EmojiY = 0.57f;

    /// <summary>Half the size of an emoji, as a fraction of its square's size.</summary>
    private const float EmojiHalfSize = 0.5f;

    private string emojiName = "";

    /// <summary>Creates the view on a card. The margins only apply to phrases, because emojis fill the whole card.</summary>
    public static ChatItemView Build(PageMaker make, RectTransform card, float fontSize, float leftMargin, float rightMargin)
    {
        ChatItemView? view = null;
        var emojiPicture = make.Paper.Paint(card, "Mood", () => view!.emojiName, static (p, s, emojiName) =>
        {
            p.Canvas.ClipPath(Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), antialias: true);
            DrawEmoji(p, emojiName, s.X, 0);
        }, "mood", overhang: 0);
        emojiPicture.Rect.Stretch();

        var label = make.Paper.Text(card, "", fontSize);
        label.Rect.Stretch(leftMargin, 6, rightMargin, 6);
        return view = new(emojiPicture, label);
    }

    /// <summary>Draws one frame of an emoji animation inside a square whose top left corner is at the origin.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="name">Name of the emoji.</param>
    /// <param name="side">Side length of the square.</param>
    /// <param name="time">Time since the start of the animation, in seconds.</param>
    public static void DrawEmoji(Paper p, string name, float side, float time) =>
        Items.Emoji.First(emoji => emoji.Name == name).Draw(p, Shape.P(side * EmojiX, side * EmojiY), side * EmojiHalfSize, time, Team.You);

    public void Show(CustomizationItemData? item)
    {
        bool isEmoji = item is EmojiData;
        if (isEmoji) emojiName = item!.Name;
        emojiPicture.Object.SetActive(isEmoji);
        label.Text = item is PhraseData ? item.GetLocalizedName() : "";
    }
}
