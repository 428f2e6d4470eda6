using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows a still emoji or a phrase on a card.</summary>
internal sealed class Saying(Painting mood, Label words)
{
    /// <summary>Centre of an emoji within its square, as fractions of the square's size.</summary>
    private const float MoodX = 0.48f, MoodY = 0.57f;

    /// <summary>Half the size of an emoji, as a fraction of its square's size.</summary>
    private const float MoodHalf = 0.5f;

    private string shown = "";

    /// <summary>Creates the view on a card. The margins apply only to phrases, as an emoji fills the card.</summary>
    public static Saying Build(PageMaker make, RectTransform card, float size, float left, float right)
    {
        Saying? saying = null;
        var mood = make.Paper.Paint(card, "Mood", () => saying!.shown, static (p, s, shown) =>
        {
            p.Canvas.ClipPath(Shape.Box(0, 0, s.X, s.Y, Style.Round), antialias: true);
            DrawMood(p, shown, s.X, 0);
        }, "mood", overhang: 0);
        mood.Rect.Stretch();

        var words = make.Paper.Text(card, "", size);
        words.Rect.Stretch(left, 6, right, 6);
        return saying = new(mood, words);
    }

    /// <summary>Draws an emoji in a square with its top left corner at the origin.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="name">Name of the emoji.</param>
    /// <param name="side">Side length of the square.</param>
    /// <param name="time">Time since the start of the animation, in seconds.</param>
    public static void DrawMood(Paper p, string name, float side, float time) =>
        Items.Emoji.First(emoji => emoji.Name == name).Draw(p, Shape.P(side * MoodX, side * MoodY), side * MoodHalf, time, Team.You);

    public void Show(CustomizationItemData? item)
    {
        bool isMood = item is EmojiData;
        if (isMood) shown = item!.Name;
        mood.Object.SetActive(isMood);
        words.Text = item is PhraseData ? item.GetLocalizedName() : "";
    }
}
