namespace Kelthorn.Engine;

public interface ISubmittable
{
    /// <summary>Called when the player presses this object with the confirm key or a gamepad.</summary>
    void OnSubmit();
}
