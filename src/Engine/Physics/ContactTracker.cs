using System.Numerics;
using Jitter2.Dynamics;

namespace Kelthorn.Engine;

/// <summary>
/// Collects the new contacts and trigger overlaps of a physics step. Notifies components after the step, when they can safely modify the
/// scene.
/// </summary>
internal sealed class ContactTracker(Physics physics)
{
    private readonly List<Contact> newContacts = [];

    /// <summary>Pairs of colliders that overlap in this step, at least one of them a trigger.</summary>
    private List<(Collider Older, Collider Younger)> triggerPairs = [];
    private List<(Collider Older, Collider Younger)> triggerPairsLastStep = [];

    /// <summary>Records a new contact. Both bodies report it, so the second report is ignored.</summary>
    public void RecordContact(Arbiter arbiter)
    {
        var (own, other) = GetColliders(arbiter);
        if (own.CreationNumber > other.CreationNumber) (own, other) = (other, own);
        foreach (var known in newContacts)
            if (known.Own == own && known.Other == other) return;

        var (a, b) = (arbiter.Body1, arbiter.Body2);
        ref var first = ref arbiter.Handle.Data.Contact0;
        var point = a.Position + first.RelativePosition1;
        // % is the cross product.
        var relativeVelocity = b.Velocity + b.AngularVelocity % (point - b.Position)
            - a.Velocity - a.AngularVelocity % (point - a.Position);
        var normal = -new Vector2(first.Normal.X, first.Normal.Y);

        var contact = new Contact(GetCollider(a, arbiter), GetCollider(b, arbiter), new(point.X, point.Y), normal, new(relativeVelocity.X, relativeVelocity.Y));
        newContacts.Add(contact.Own == own ? contact : contact.FromOtherSide());
    }

    /// <summary>Returns the two colliders of a contact.</summary>
    public (Collider, Collider) GetColliders(Arbiter arbiter) => (GetCollider(arbiter.Body1, arbiter), GetCollider(arbiter.Body2, arbiter));

    /// <summary>Notifies components of the step's new contacts, and of all trigger overlaps that started or ended.</summary>
    public void Notify(List<Collider> colliders, PhysicsQueries queries)
    {
        FindTriggerPairs(colliders, queries);

        var contacts = newContacts.ToArray();
        newContacts.Clear();
        Array.Sort(contacts, static (a, b) => (a.Own.CreationNumber, a.Other.CreationNumber).CompareTo((b.Own.CreationNumber, b.Other.CreationNumber)));
        foreach (var contact in contacts)
        {
            Notify(contact, static (component, contact) => component.OnContact(contact));
            Notify(contact.FromOtherSide(), static (component, contact) => component.OnContact(contact));
        }

        if (triggerPairs.Count + triggerPairsLastStep.Count == 0) return;
        foreach (var pair in triggerPairsLastStep.Except(triggerPairs).ToArray())
            NotifyBoth(pair, static (component, it) => component.OnTriggerLeft(it.Own, it.Other));
        foreach (var pair in triggerPairs.Except(triggerPairsLastStep).ToArray())
            NotifyBoth(pair, static (component, it) => component.OnTriggerEntered(it.Own, it.Other));
    }

    /// <summary>
    /// Finds all overlaps with triggers. Searches only around colliders that belong to a body, so static colliders cost nothing.
    /// </summary>
    private void FindTriggerPairs(List<Collider> colliders, PhysicsQueries queries)
    {
        (triggerPairs, triggerPairsLastStep) = (triggerPairsLastStep, triggerPairs);
        triggerPairs.Clear();
        if (!colliders.Exists(static collider => collider.IsTrigger)) return;

        foreach (var own in colliders)
        {
            if (own.SyncedBody is null || own.AttachedShape?.RigidBody is not { } rigid) continue;
            var pose = PlanePose.Of(rigid.Position, rigid.Orientation);
            foreach (var other in queries.FindOverlaps(own.AttachedShape, pose, physics.GetCollisionMask(own.Object.Layer)))
            {
                if ((!own.IsTrigger && !other.IsTrigger) || other.SyncedBody == own.SyncedBody) continue;
                var pair = own.CreationNumber < other.CreationNumber ? (own, other) : (other, own);
                if (other.SyncedBody is null || !triggerPairs.Contains(pair)) triggerPairs.Add(pair);
            }
        }
        triggerPairs.Sort(static (a, b) => (a.Older.CreationNumber, a.Younger.CreationNumber).CompareTo((b.Older.CreationNumber, b.Younger.CreationNumber)));
    }

    private static void NotifyBoth((Collider A, Collider B) pair, Action<Component, Contact> call)
    {
        Notify(new(pair.A, pair.B, default, default, default), call);
        Notify(new(pair.B, pair.A, default, default, default), call);
    }

    /// <summary>Notifies all components on the object of the contact's own collider and on the object of that collider's body.</summary>
    private static void Notify(in Contact contact, Action<Component, Contact> call)
    {
        var own = contact.Own;
        if (own.IsDestroyed) return;
        var body = own.SyncedBody?.Object;
        Notify(own.Object, contact, call);
        if (body is not null && body != own.Object) Notify(body, contact, call);
    }

    private static void Notify(SceneObject to, in Contact contact, Action<Component, Contact> call)
    {
        foreach (var component in to.Components.ToArray())
        {
            if (!component.IsRunning) continue;
            try { call(component, contact); }
            catch (Exception error) { Log.Exception(error, component); }
        }
    }

    /// <summary>Returns the body's collider that is involved in a contact.</summary>
    private static Collider GetCollider(RigidBody body, Arbiter arbiter)
    {
        if (body.Tag is Collider staticCollider) return staticCollider;
        var key = arbiter.Handle.Data.Key;
        return ((Body)body.Tag!).FindCollider(key.Key1, key.Key2);
    }
}
