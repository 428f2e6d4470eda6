using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// An element of a long list that is only active while it is scrolled into view. It doesn't have to be a direct child of the list.
/// </summary>
public sealed class DynamicMaskedObject : Script
{
    protected override void OnCreated()
    {
        if (Object.GetInParents<DynamicActivateScrollMask>() is { } mask) mask.RegisterMasked(this);
        else GameLogger.LogWarning("DynamicObjectActivator:: DynamicActivateScrollMask not found!", LogChannel.Debug);
    }
}
