using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Signs at the edge of the screen for what lies beside the view.</summary>
/// <param name="make">Of the battle's world.</param>
public sealed class MarkerBar(PaperControls make) : Script
{
    /// <summary>Tell it what it points to: <see cref="Marker.Init"/>.</summary>
    public Marker CreateMarker() => new SceneObject("Marker", Transform).Add(new Marker(make));
}
