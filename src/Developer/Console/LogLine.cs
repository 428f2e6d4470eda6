/*
 * Fills a pooled row with a message and switches its object on and off between uses.
 */
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>A message in the developer console's output. Long messages wrap.</summary>
public sealed class LogLine(Label text) : UIScript, IPoolable
{
    public void Show(string line, SKColor color)
    {
        text.Text = line;
        text.Style = text.Style with { Color = color };
        // A reused row would otherwise keep its old place among the messages.
        Transform.BringToFront();
    }

    public void Reinit() => Object.SetActive(true);

    public void CleanUp()
    {
        text.Text = "";
        Object.SetActive(false);
    }
}
