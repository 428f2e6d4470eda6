namespace Kelthorn.Battle;

/// <summary>A bot that controls an archer.</summary>
public interface IBot
{
    /// <summary>Interrupts the bot until <see cref="Resume"/> is called, for example during an electric shock.</summary>
    void Pause();

    void Resume();

    /// <summary>Stops the bot permanently.</summary>
    void Stop();
}
