using System.Globalization;
using Kelthorn.Engine;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>Space available for a text on the screen, such as a button label or a page title. Defined in rooms.csv.</summary>
/// <param name="Name">Name that keys.csv uses to refer to this space.</param>
/// <param name="Width">Maximum text width in canvas units, or 0 for no limit.</param>
/// <param name="Lines">Maximum number of lines.</param>
/// <param name="FontSize">Font size at which texts must fit, in canvas units.</param>
/// <param name="IsHeavy">Whether the text is displayed in the heavy typeface.</param>
/// <param name="MaxLength">
/// Maximum number of characters, or 0 to limit the width instead. If <paramref name="Name"/> is "letters", texts must have exactly this
/// length.
/// </param>
internal sealed record Room(string Name, float Width, int Lines, float FontSize, bool IsHeavy, int MaxLength)
{
    public static Room Read(string[] cells)
    {
        float Number(int cell) => cells[cell] == "" ? 0 : float.Parse(cells[cell], CultureInfo.InvariantCulture);
        return new(cells[0], Number(1), (int)Number(2), Number(3), cells[4] == "Black", (int)Number(5));
    }

    /// <summary>Returns whether a text fits into the available space.</summary>
    /// <param name="text">The text, with its placeholders already filled in.</param>
    /// <param name="language">Language tag of the text, such as "en".</param>
    public bool Fits(string text, string language)
    {
        if (MaxLength > 0) return new StringInfo(text).LengthInTextElements <= MaxLength;
        if (Width == 0) return true;

        var style = new TextStyle { Face = IsHeavy ? Typefaces.Heavy : Typefaces.Regular, Size = FontSize, Language = language };
        var room = new TextConstraints(Width, Lines * FontSize * style.LineSpacing) { MinFontSize = FontSize / 2 };
        using var layout = new TextLayout(text, style, room);
        return layout.FontSize == FontSize; // otherwise, the text had to shrink
    }
}
