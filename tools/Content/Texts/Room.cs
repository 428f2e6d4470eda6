using System.Globalization;
using Kelthorn.Engine;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>A place where texts stand.</summary>
/// <param name="Width">0: only letters are counted.</param>
/// <param name="Size">The smallest size at which a text may stand there.</param>
/// <param name="Letters">The most letters, 0 for no limit.</param>
internal sealed record Room(string Name, float Width, int Lines, float Size, bool IsHeavy, int Letters)
{
    public static Room Read(string[] cells)
    {
        float Number(int cell) => cells[cell] == "" ? 0 : float.Parse(cells[cell], CultureInfo.InvariantCulture);
        return new(cells[0], Number(1), (int)Number(2), Number(3), cells[4] == "Black", (int)Number(5));
    }

    public bool Holds(string text, string language)
    {
        if (Letters > 0) return new StringInfo(text).LengthInTextElements <= Letters;
        if (Width == 0) return true;
        var style = new TextStyle { Face = IsHeavy ? Typefaces.Heavy : Typefaces.Regular, Size = Size, Language = language };
        var room = new TextConstraints(Width, Lines * Size * style.LineSpacing) { MinFontSize = Size / 2 };
        using var layout = new TextLayout(text, style, room);
        return layout.Size == Size; // else it had to shrink
    }
}
