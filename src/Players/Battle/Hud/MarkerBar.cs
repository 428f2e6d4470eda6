using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Creates off-screen indicators: markers at the edge of the screen that point to objects outside the view.</summary>
public sealed class MarkerBar(PaperControls make) : Script
{
    /// <summary>Creates a marker. Call <see cref="Marker.Init"/> to set the object that it points to.</summary>
    public Marker CreateMarker() => new SceneObject("Marker", Transform).Add(new Marker(make));
}
