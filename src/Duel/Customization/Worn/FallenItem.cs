using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Customization;

/// <summary>An item that has fallen off an archer's head. It stays in the level until it is put back on.</summary>
/// <param name="item">The item to draw.</param>
/// <param name="facing">Direction that the archer faces: 1 is right and -1 is left.</param>
public sealed class FallenItem(Item item, int facing) : PaperDrawable
{
    protected override void Draw(Paper paper)
    {
        item.Draw(paper, default, Wispling.HeadHeight, facing, behind: true);
        item.Draw(paper, default, Wispling.HeadHeight, facing, behind: false);
    }
}
