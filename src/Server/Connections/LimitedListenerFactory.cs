using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Kelthorn.Server;

/// <summary>
/// Creates listeners that stop accepting connections while the server has no capacity for more. New connections then wait in the operating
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
