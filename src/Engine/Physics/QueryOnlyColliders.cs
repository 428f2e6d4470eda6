namespace Kelthorn.Engine;

/// <summary>
/// Colliders that only physics queries can find, because their layers collide with nothing. The matches for the most recent layer mask are
/// cached, because a bot makes thousands of queries with the same mask when it plans a shot.
/// </summary>
internal sealed class QueryOnlyColliders
{
    private readonly List<Collider> colliders = [];
    private long syncedMoves;

    // Colliders on the most recently requested layers. They are outdated if any object has changed its layer since.
    private readonly List<Collider> matchingColliders = [];
    private int cachedMask;
    private long cachedLayerChanges = -1;

    public void Add(Collider collider)
    {
        colliders.Add(collider);
        cachedLayerChanges = -1;
    }

    public void Remove(Collider collider)
    {
        colliders.Remove(collider);
        cachedLayerChanges = -1;
    }

    /// <summary>Updates the colliders whose objects have moved.</summary>
    /// <param name="guard">Runs an action on a component and handles any exception.</param>
    public void Sync(Action<Component, Action<Component>> guard)
    {
        if (syncedMoves == Transform.MoveCount) return;
        for (int i = colliders.Count - 1; i >= 0; i--)      // backwards, because a collider can remove itself from the list here
            if (colliders[i].SyncedVersion != colliders[i].Transform.Version)
                guard(colliders[i], static it => ((Collider)it).Sync());
        syncedMoves = Transform.MoveCount;
    }

    /// <summary>Returns the colliders whose layer is in the given bit mask. The list is only valid until the next call.</summary>
    public List<Collider> OnLayers(int layers)
    {
        if (cachedMask == layers && cachedLayerChanges == SceneObject.LayerChangeCount) return matchingColliders;
        cachedMask = layers;
        cachedLayerChanges = SceneObject.LayerChangeCount;
        matchingColliders.Clear();
        foreach (var collider in colliders)
            if ((layers & 1 << collider.Object.Layer) != 0) matchingColliders.Add(collider);
        return matchingColliders;
    }
}
