using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>A line of text, kerned, ready to draw at 0, 0.</summary>
internal record Line(SKTextBlob? Blob, float Width);
