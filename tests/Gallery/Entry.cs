using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>One picture of the gallery. It is drawn only when somebody asks for it.</summary>
internal sealed record Entry(string Name, Func<SKImage> Draw)
{
    public Entry(string name, PaperWorld world, Action<Paper> draw, float height = Style.H)
        : this(name, () => Paper.Keep(world, draw, height: height))
    {
    }
}
