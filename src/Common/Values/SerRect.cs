using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Serialisable rectangle for settings, defined by its edges.</summary>
public record struct SerRect(float Left, float Bottom, float Right, float Top)
{
    public readonly Area ToRect() => new(Left, Bottom, Right - Left, Top - Bottom);
}
