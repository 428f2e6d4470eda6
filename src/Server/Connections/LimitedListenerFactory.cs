using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Kelthorn.Server;

/// <summary>
/// Creates listeners that only accept a connection if the process can open another file. Until then, the connection waits in the operating
/// system's queue.
/// </summary>
internal sealed class LimitedListenerFactory(IConnectionListenerFactory sockets, ConnectionLimiter limiter) : IConnectionListenerFactory
{
    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) =>
        new LimitedListener(await sockets.BindAsync(endpoint, cancellationToken), limiter);

    private sealed class LimitedListener(IConnectionListener listener, ConnectionLimiter limiter) : IConnectionListener
    {
        public EndPoint EndPoint => listener.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default)
        {
            await limiter.WaitForCapacity(cancellationToken);
            return await listener.AcceptAsync(cancellationToken);
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => listener.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => listener.DisposeAsync();
    }
}
