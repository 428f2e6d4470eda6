using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Deactivates an element of a long list while it is scrolled out of view. The element doesn't have to be a direct child of the list.
/// </summary>
public sealed class DynamicMaskedObject : Script
{
    protected override void OnCreated()
    {
        if (Object.GetInParents<DynamicActivateScrollMask>() is { } mask) mask.RegisterMasked(this);
        else GameLogger.LogWarning("DynamicObjectActivator:: DynamicActivateScrollMask not found!", LogChannel.Debug);
    }
}
