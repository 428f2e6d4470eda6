using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Customization;

/// <summary>A thing that has come off a head. It lies there until its archer has it again.</summary>
/// <param name="face">Which way the archer looks, 1 to the right.</param>
public sealed class FallenItem(Item item, int face) : PaperDrawable
{
    protected override void Draw(Paper paper)
    {
        item.Draw(paper, default, Wispling.Head, face, behind: true);
        item.Draw(paper, default, Wispling.Head, face, behind: false);
    }
}
